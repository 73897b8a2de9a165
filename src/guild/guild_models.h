#pragma once
#include <cstdint>
#include <string>
#include <vector>

#include "account/social_user_model.h"
#include "app/custom_double.h"
#include "app/date_time.h"
#include "app/ordered_map.h"
#include "guild/guild_member_vocation.h"

namespace Torvane::Game {
class PBGuildLevelConfig;
class PBServerGuildApplicationModel;
class PBServerGuildMemberModel;
class PBServerGuildModel;
}  // namespace Torvane::Game

namespace game {

// A guild as the server last told of it: the player's own, or one of a list. Nothing of it is stored here.
struct GuildModel {
    explicit GuildModel(const Torvane::Game::PBServerGuildModel& record);

    std::string guildID;
    std::string guildShortID;  // what players type to find it
    std::string serverID;
    std::string guildName;
    std::string guildAvatar;
    int32_t guildLevel = 0;
    int32_t autoAcceptableLevel = 0;  // players of this level come in without being asked
    std::string guildDesc;
    int32_t memberNumber = 0;
    int32_t maxMemberNumber = 0;
    CustomDouble guildPoint;
    std::string leaderShortID;
    std::string leaderUserName;
    int32_t eventCheckInTotalCheckIns = 0;  // today's
    bool canSeizeGuild = false;             // the leader has been away for too long
};

// The row of a guild's level. A guild may have grown beyond the tables of this phone: then it is the last
// one.
const Torvane::Game::PBGuildLevelConfig* GetGuildLevelConfig(int32_t guildLevel);
bool IsHighestGuildLevel(int32_t guildLevel);
int32_t GetGuildMaxMemberNum(int32_t guildLevel);
CustomDouble GetGuildLevelExpStorage(int32_t guildLevel);

// What waits for the lottery's winner.
struct GuildPricePoolModel {
    GuildPricePoolModel() = default;
    explicit GuildPricePoolModel(const Torvane::Game::PBServerGuildModel& record);

    std::string guildID;
    OrderedMap<int32_t, CustomDouble> currency;
    std::vector<int32_t> gears;
    std::vector<int32_t> heros;
    std::vector<int32_t> skins;
};

// Somebody in the player's guild.
struct GuildSocialMemberModel : SocialUserModel {
    GuildSocialMemberModel() = default;
    GuildSocialMemberModel(const Torvane::Game::PBServerGuildMemberModel& member, const std::string& guildID,
                           const std::string& guildName);

    GuildMemberVocation vocationType = GuildMemberVocation::Normal;
    DateTime lastOnlineTime;  // universal
    CustomDouble contributePoint;
};

// Somebody who wants to join, or who can be invited.
struct GuildApplicationSocialModel : SocialUserModel {
    explicit GuildApplicationSocialModel(const Torvane::Game::PBServerGuildApplicationModel& application);
    explicit GuildApplicationSocialModel(const SocialUserModel& found);

    std::string applicationID;  // empty for somebody who was found
    bool isInvited = false;
};

}  // namespace game
