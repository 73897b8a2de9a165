#pragma once
#include <string>

namespace engine {
class Node;
}

namespace game {

class Message;

// The rules of either side, behind its button "?".
void ShowInviteRules(const char* tag, const char* title, const std::string& rules);

// Fills the three rows in the view's node "reward": what each step of a newcomer's way brings him, and the
// friend whose code he has entered.
enum class InviteSide { Newcomer, Friend };
void ShowInviteRewards(const engine::Node& view, InviteSide side);

// Who has entered the player's code, beginning with the page of the server's answer. While it is open, it
// takes further pages itself.
void OpenInviteFollowers(const Message& answer);

}  // namespace game
