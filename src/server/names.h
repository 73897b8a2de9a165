#pragma once
#include <string>

namespace Torvane::Game {
class PBServerMemberModel;
}

namespace server {

// What players may write for others to read, in letters as people count them.
struct Longest {
    static constexpr int PlayerName = 8;
    static constexpr int GuildName = 10;
    static constexpr int GuildText = 140;
};

// Whether it has no more letters than that, and no marks piled upon them.
bool IsShort(const std::string& text, int letters);
// A name that the game wouldn't let him have leaves the one that he has.
void TakeName(Torvane::Game::PBServerMemberModel& member, const std::string& name);

}  // namespace server
