#pragma once
#include <string>

namespace game {

// Opens one of the player's letters above his mailbox.
void OpenMail(const std::string& id);

}  // namespace game
