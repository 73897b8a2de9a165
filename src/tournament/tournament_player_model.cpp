#include "tournament/tournament_player_model.h"

#include "account/player_name.h"
#include "app/texts.h"
#include "battle/team/teams.h"
#include "engine/base/log.h"
#include "guild/guild_controller.h"
#include "net/parse.h"
#include "pets/pet_controller.h"
#include "player/user_model.h"
#include "proto/tournament_records.pb.h"
#include "tournament/tournament_model.h"

namespace game {

using namespace Torvane::Game;

TournamentPlayerModel::TournamentPlayerModel(const PBServerTournamentUserModel& record)
    : power(record.power()),
      serverID(record.serverid()),
      seasonID(record.seasonid()),
      bracketID(record.bracketid()),
      score(record.score()),
      rank(record.rank()),
      shortID(record.shortid()),
      country(record.country()),
      tournamentID(record._id()),
      maxPower(record.max_power()),
      guildName(GuildController::ReadGuildName(record.guildinfo().name())),
      guildID(record.guildinfo().guildid()) {
    if (AppState::CurrentUserContext()->model().tournamentModel->IsSelf(tournamentID))
        FillUserData();
    else
        FillSocialData(record.data());
}

void TournamentPlayerModel::FillUserData() {
    const UserModel& user = AppState::CurrentUserContext()->model();
    Teams& teams = player<Teams>();
    level = user.UserLevel();
    name = user.userName.empty() ? GetText("setting.account.defualtname") : user.userName;
    profile = user.userProfileImage;
    country = user.userCountry;
    power = int32_t(teams.GetTeamPower(*user.tournamentHeroFormation));
    maxPower = int32_t(teams.GetAuthTeamPower(*user.tournamentHeroFormation));
    static_cast<PublicTeam&>(*this) = teams.GetPublicTeam(
        *user.tournamentHeroFormation, PetController::ConvertStringFormation(*user.petFormation_PVP));
}

void TournamentPlayerModel::FillSocialData(const std::string& data) {
    PBServerTournamentDataModel record;
    if (!Parse(data, record)) engine::LogWarning("the team of player " + shortID + " can't be read");
    static_cast<PublicTeam&>(*this) = PublicTeam(record);
    level = record.profile().userlevel();
    name = PlayerName::OfOther(record.profile().username());
    profile = record.profile().useravatar();
}

PBServerTournamentUserModel TournamentPlayerModel::GenreateTournamentUserModel() const {
    PBServerTournamentDataModel data;
    data.mutable_profile()->set_userlevel(level);
    data.mutable_profile()->set_username(name);
    data.mutable_profile()->set_useravatar(profile);
    WriteTo(data);

    PBServerTournamentUserModel record;
    record.set_power(power);
    record.set_max_power(maxPower);
    record.set_serverid(serverID);
    record.set_seasonid(seasonID);
    record.set_bracketid(bracketID);
    record.set_score(score);
    record.set_rank(rank);
    record.set_shortid(shortID);
    record.set_country(country);
    record.set__id(tournamentID);
    record.set_username(name);
    record.set_data(data.SerializeAsString());
    return record;
}

}  // namespace game
