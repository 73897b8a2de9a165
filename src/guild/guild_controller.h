#pragma once
#include <cstdint>
#include <string>

#include "player/user_context.h"

namespace Torvane::Game {
class PBServerMemberModel;
}

namespace game {

// The player's guild, and what he does there.
class GuildController : public UserGroup {
  public:
    using UserGroup::UserGroup;

    // 0 outside of a guild.
    int32_t GetGuildLevel() const;
    // Takes up a guild's invitation. Model_Guild_Join_Success or _Failed tells what became of it.
    void Guild_RequestJoinGuild(const std::string& guildId);
    // Takes over his guild's coins from the server, which counts them.
    void UpdateGuildMemberData(const Torvane::Game::PBServerMemberModel& member);
};

}  // namespace game
