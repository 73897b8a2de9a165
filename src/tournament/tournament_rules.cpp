#include "tournament/tournament_rules.h"

#include <algorithm>
#include <array>

#include "app/texts.h"
#include "battle/team/public_team.h"
#include "battle/team/teams.h"
#include "player/currency_type.h"
#include "player/user_model.h"
#include "proto/tournament_config.pb.h"
#include "proto/tournament_records.pb.h"
#include "storage/config_access.h"
#include "tournament/season_models.h"
#include "tournament/tournament_model.h"

namespace game {
namespace {

using namespace Torvane::Game;

// The table has a row for each purchase of a day; the last one also prices all that follow.
std::optional<CurrencyPriceModel> GetPrice(int32_t purchase,
                                           int32_t (PBArenaConsumptionConfig::*price)() const) {
    if (purchase < 1) return std::nullopt;
    const int32_t rows = GetAllConfigs<PBArenaConsumptionConfig>().Count();
    const auto* row = GetConfig<PBArenaConsumptionConfig>(std::min(purchase, rows));
    return row ? std::optional(CurrencyPriceModel({{CurrencyType::GEM, (row->*price)()}})) : std::nullopt;
}

}  // namespace

bool TournamentRules::IsMaxTournamentChallengeTimes() const {
    return model().tournamentModel->AttackTimes() >= FREE_ATTACKS;
}
bool TournamentRules::IsMaxTournamentRefreshTimes() const {
    return model().tournamentModel->RefreshTimes() >= FREE_REFRESHES;
}

std::optional<CurrencyPriceModel> TournamentRules::GetTournamentRefreshAttackPrice() const {
    return GetPrice(model().tournamentModel->AttackTimes() - FREE_ATTACKS + 1,
                    &PBArenaConsumptionConfig::extrabattleprice);
}
std::optional<CurrencyPriceModel> TournamentRules::GetTournamentRefreshOpponentPrice() const {
    return GetPrice(model().tournamentModel->RefreshTimes() - FREE_REFRESHES + 1,
                    &PBArenaConsumptionConfig::extrarefreshprice);
}

// ------------------------------------------------------------------------------------------ the own record

PBServerTournamentUserModel TournamentRules::GetServerTournamentData(const Team& heroFormation,
                                                                     const Team& petFormation,
                                                                     const std::string& tournamentID) const {
    Teams& teams = player<Teams>();
    PBServerTournamentUserModel record;
    record.set_gameid(model().Id);
    record.set_serverid(model().serverID);
    record.set_shortid(model().shortId);
    record.set_username(model().userName);
    record.set__id(tournamentID);
    record.set_data(GenarateTournamentDataModel(heroFormation, petFormation).SerializeAsString());
    record.set_power(teams.GetTeamPower(heroFormation));
    record.set_max_power(teams.GetAuthTeamPower(heroFormation));
    record.set_country(model().userCountry);
    return record;
}

PBServerTournamentDataModel TournamentRules::GenarateTournamentDataModel(const Team& heroFormation,
                                                                         const Team& petFormation) const {
    PBServerTournamentDataModel data;
    player<Teams>().GetPublicTeam(heroFormation, petFormation).WriteTo(data);
    data.mutable_profile()->set_username(model().userName);
    data.mutable_profile()->set_userlevel(model().UserLevel());
    data.mutable_profile()->set_useravatar(model().userProfileImage);
    return data;
}

// --------------------------------------------------------------------------------------------- what is told

bool TournamentRules::HasAccidentWhenTournament(int32_t errorCode) {
    constexpr std::array VOID_CODES = {6, 6001, 6002, 6003, 6004, 6007};
    return std::ranges::count(VOID_CODES, errorCode) > 0;
}

std::string TournamentRules::GetSeasonName(const std::string& id) {
    return GetText("tournament.season.name", id);
}
std::string TournamentRules::GetBracketName(const std::string& id) {
    return GetText("tournament.bracket.name", id);
}

bool TournamentRules::HasAttacked(const TournamentRecordModel& record) const {
    return model().tournamentModel->IsSelf(record.attacker.tournamentID);
}
const TournamentPlayerModel& TournamentRules::GetTournamentUserModel(
    const TournamentRecordModel& record) const {
    return HasAttacked(record) ? record.attacker : record.defender;
}
const TournamentPlayerModel& TournamentRules::GetTournamentEnemyModel(
    const TournamentRecordModel& record) const {
    return HasAttacked(record) ? record.defender : record.attacker;
}
int32_t TournamentRules::GetTournamentRecordsUserScore(const TournamentRecordModel& record) const {
    return HasAttacked(record) ? record.attackScoreChange : record.defenseScoreChange;
}

}  // namespace game
