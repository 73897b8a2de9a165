#pragma once
#include <string>

namespace game {

// Opens one of the player's letters above his mailbox.
void OpenMail(const std::string& id);
// One in which a guild invites him; OpenMail finds out by itself.
void OpenInvitation(const std::string& id);
// A letter that gets too old while he looks at it closes, and says why.
void CloseLetterIfGone(const std::string& id, const std::string& tag);

}  // namespace game
