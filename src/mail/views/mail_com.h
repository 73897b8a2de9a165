#pragma once
#include <string>

namespace game {

// Opens one of the player's letters above his mailbox.
void OpenMail(const std::string& id);
// One in which a guild invites him; OpenMail finds out by itself.
void OpenInvitation(const std::string& id);

}  // namespace game
