#pragma once
#include <cstdint>
#include <string>

#include "app/custom_double.h"
#include "battle/team/public_team.h"

namespace Torvane::Game {
class PBServerGuildApplicationModel;
class PBServerMemberModel;
}  // namespace Torvane::Game

namespace game {

struct TournamentPlayerModel;

// Another player as his profile, guilds and invitations show him; with his team, if the server has told it.
struct SocialUserModel : PublicTeam {
    // What he was made from.
    enum class DataType : int32_t { Guild = 0, Tournament = 1, EmptyData = 2 };
    static constexpr const char* HAS_NO_GUILD_KEY = "none";

    std::string userName;
    std::string userAvatar;
    std::string country;  // also the name of its flag's sprite
    std::string shortId;
    int32_t userLevel = 0;
    std::string serverID;
    CustomDouble maxPower;
    DataType modelDataType = DataType::Guild;
    std::string guildID = HAS_NO_GUILD_KEY;
    std::string guildName;

    SocialUserModel() = default;
    // Shares the team with the tournament's player.
    SocialUserModel(const TournamentPlayerModel& player, DataType dataType);
    // Only a member of a guild comes with a team.
    SocialUserModel(const Torvane::Game::PBServerMemberModel& member, DataType dataType);
    SocialUserModel(const Torvane::Game::PBServerGuildApplicationModel& application, DataType dataType);

    // Takes his team from what the server passes on in guilds, in place of the one that he had.
    void SetGuildData(const std::string& bytes);
};

}  // namespace game
