#include "account/social_user_model.h"

#include "account/player_name.h"
#include "engine/base/log.h"
#include "guild/guild_controller.h"
#include "net/parse.h"
#include "proto/server_records.pb.h"
#include "tournament/tournament_player_model.h"

namespace game {

using namespace Torvane::Game;

SocialUserModel::SocialUserModel(const TournamentPlayerModel& player, DataType dataType)
    : PublicTeam(player),
      userName(player.name),
      userAvatar(player.profile),
      country(player.country),
      shortId(player.shortID),
      userLevel(player.level),
      serverID(player.serverID),
      maxPower(player.power),
      modelDataType(dataType),
      guildID(player.guildID.empty() ? HAS_NO_GUILD_KEY : player.guildID),
      guildName(player.guildName) {}

SocialUserModel::SocialUserModel(const PBServerMemberModel& member, DataType dataType)
    : userName(PlayerName::OfOther(member.username())),
      userAvatar(member.useravatar()),
      country(member.country()),
      shortId(member.shortid()),
      userLevel(member.userlevel()),
      serverID(member.serverid()),
      maxPower(member.maxpower()),
      modelDataType(dataType) {
    if (member.has_guildinfo()) {
        guildID = member.guildinfo().guildid();
        guildName = GuildController::ReadGuildName(member.guildinfo().name());
    }
    if (dataType == DataType::Guild) SetGuildData(member.guilddata());
}

SocialUserModel::SocialUserModel(const PBServerGuildApplicationModel& application, DataType dataType)
    : userName(PlayerName::OfOther(application.member().username())),
      userAvatar(application.member().useravatar()),
      country(application.member().country()),
      shortId(application.member().shortid()),
      userLevel(application.member().userlevel()),
      maxPower(application.member().maxpower()),
      modelDataType(dataType) {}

void SocialUserModel::SetGuildData(const std::string& bytes) {
    PBGuildPublicDataModel record;
    if (!Parse(bytes, record)) engine::LogWarning("the team of player " + shortId + " can't be read");
    static_cast<PublicTeam&>(*this) = PublicTeam(record);
}

}  // namespace game
