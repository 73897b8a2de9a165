#include "guild/guild_models.h"

#include <algorithm>

#include "account/player_name.h"
#include "engine/base/log.h"
#include "engine/base/text_values.h"
#include "guild/guild_controller.h"
#include "player/reward.h"
#include "proto/guild_config.pb.h"
#include "proto/guild_records.pb.h"
#include "storage/config_access.h"

namespace game {

using namespace Torvane::Game;

const PBGuildLevelConfig* GetGuildLevelConfig(int32_t guildLevel) {
    const int32_t highest = GetAllConfigs<PBGuildLevelConfig>().Count();
    return GetConfig<PBGuildLevelConfig>(std::min(guildLevel, highest));
}

bool IsHighestGuildLevel(int32_t guildLevel) { return !GetConfig<PBGuildLevelConfig>(guildLevel + 1); }

int32_t GetGuildMaxMemberNum(int32_t guildLevel) {
    const PBGuildLevelConfig* row = GetGuildLevelConfig(guildLevel);
    return row ? row->guildmembernum() : 0;
}

CustomDouble GetGuildLevelExpStorage(int32_t guildLevel) {
    const PBGuildLevelConfig* row = GetGuildLevelConfig(guildLevel);
    return row ? row->guildexpstorage() : 0;
}

GuildModel::GuildModel(const PBServerGuildModel& record)
    : guildID(record._id()),
      guildShortID(record.shortid()),
      serverID(record.serverid()),
      guildName(GuildController::ReadGuildName(record.name())),
      guildAvatar(record.avatarid()),
      guildLevel(record.level()),
      autoAcceptableLevel(record.autoacceptlevel()),
      guildDesc(FirstLetters(record.desc(), GuildController::MAX_GUILD_DESC_LENGTH)),
      memberNumber(record.membernumber()),
      maxMemberNumber(GetGuildMaxMemberNum(record.level())),
      guildPoint(record.points()),
      leaderShortID(record.leader().shortid()),
      leaderUserName(PlayerName::OfOther(record.leader().username())),
      eventCheckInTotalCheckIns(record.eventcheckintotalcheckins()),
      canSeizeGuild(record.canseizeguild()) {}

GuildPricePoolModel::GuildPricePoolModel(const PBServerGuildModel& record) : guildID(record._id()) {
    for (const auto& prize : record.eventlotteryprizepool()) {
        const auto id = engine::ReadNumber<int32_t>(prize.itemid());
        const auto amount = engine::ReadNumber<double>(prize.quantity());
        if (!id || !amount) {
            engine::LogWarning(
                fmt::format("a prize of {} x {} is left out", prize.quantity(), prize.itemid()));
            continue;
        }
        switch (prize.type()) {
            case RewardTypeIdentifies::CURRENCY_TYPE:
            case RewardTypeIdentifies::EXP_TYPE:  // as letters number them, a currency, too
                currency[*id] += *amount;
                break;
            case RewardTypeIdentifies::GEAR_TYPE:
                gears.push_back(*id);
                break;
            case RewardTypeIdentifies::HERO_TYPE:
                heros.push_back(*id);
                break;
            case RewardTypeIdentifies::SKIN_TYPE:
                skins.push_back(*id);
                break;
        }
    }
}

GuildSocialMemberModel::GuildSocialMemberModel(const PBServerGuildMemberModel& member,
                                               const std::string& ofGuild, const std::string& nameOfGuild)
    : vocationType(GetGuildVocation(member.rank())),
      lastOnlineTime(DateTime::ParseOrMin(member.lastlogindate()).ToUniversalTime()),
      contributePoint(member.contribution()) {
    shortId = member.shortid();
    userLevel = member.userlevel();
    userName = PlayerName::OfOther(member.username());
    userAvatar = member.useravatar().empty() ? "hero_avatar_12" : member.useravatar();
    country = member.country();
    maxPower = member.maxpower();
    guildID = ofGuild;
    guildName = nameOfGuild;
}

GuildApplicationSocialModel::GuildApplicationSocialModel(const PBServerGuildApplicationModel& application)
    : SocialUserModel(application, DataType::Guild), applicationID(application._id()) {}

GuildApplicationSocialModel::GuildApplicationSocialModel(const SocialUserModel& found) {
    userAvatar = found.userAvatar;
    userName = found.userName;
    country = found.country;
    shortId = found.shortId;
    userLevel = found.userLevel;
    maxPower = found.maxPower;
    guildName = found.guildName;
    serverID = found.serverID;
}

}  // namespace game
