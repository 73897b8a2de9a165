#include "tournament/tournament_calls.h"

#include "app/message_center.h"
#include "net/api_manager.h"
#include "net/outcome.h"
#include "pets/pet_controller.h"
#include "player/game_actions.h"
#include "player/stored_feature.h"
#include "player/user_model.h"
#include "player/wallet.h"
#include "proto/messages.pb.h"
#include "storage/save_scope.h"
#include "tournament/season_models.h"
#include "tournament/tournament_identifies.h"
#include "tournament/tournament_model.h"
#include "tournament/tournament_rules.h"

namespace game {
namespace {

using namespace marchlit::protobuf;
using Id = TournamentIdentifies;

template <class Model, class Records>
std::vector<Model> ReadAll(const Records& records) {
    return {records.begin(), records.end()};
}

// Own and other leagues, and past seasons, come in replies of their own, all with the same fields.
template <class Reply>
void TellRanking(TypableMessage message, const Reply& reply) {
    MessageCenter::SendMessage(message.Add(Id::PLAYERS_ID, ReadAll<TournamentPlayerModel>(reply.rankings()))
                                   .Add(Id::TOTAL_PAGE, reply.totalpage())
                                   .Add(Id::TOTAL_DATA_COUNT, reply.totalrankings()));
}

}  // namespace

ResponseCallback TournamentCalls::WhenAnswered(Message failure, Handler handle) {
    return [self = engine::Ref<TournamentCalls>(this), failure = std::move(failure),
            handle = std::move(handle)](const Response& response) mutable {
        if (!self) return;
        if (response.isSuccess && response.data && handle(*self, *response.data)) return;
        MessageCenter::SendMessage(AddOutcome(failure, response));
    };
}

void TournamentCalls::SaveTournamentModel() const { STORED_TOURNAMENT.save(model()); }

// ------------------------------------------------------------------------------------------------- entering

void TournamentCalls::RequestTournamentEnter() {
    TournamentEnterRequest request;
    *request.mutable_self() = player<TournamentRules>().GetServerTournamentData(
        *model().tournamentHeroFormation, PetController::ConvertStringFormation(*model().petFormation_PVP),
        "");
    APIManager::Request_EnterTournament(
        request, WhenAnswered(TypableMessage(MessageType::Model_Tournament_EnterFailed),
                              [](auto& self, const auto& reply) {
                                  return self.HandleEnter(reply.tournamententer());
                              }));
}

bool TournamentCalls::HandleEnter(const TournamentEnterResponseData& reply) {
    if (!reply.has_self() || !reply.has_opponent() || !reply.has_config()) return false;
    TournamentModel& tournament = *model().tournamentModel;
    tournament.userTournamentID = reply.self()._id();  // he is known by it from here on
    const TournamentPlayerModel self(reply.self());
    const TournamentSeasonConfigModel season(reply.config());
    const bool isNewSeason = season.seasonID != tournament.currentSeasonID;
    if (isNewSeason) {
        tournament.currentSeasonID = season.seasonID;
        tournament.victoryCount = tournament.defeatCount = 0;
        tournament.ResetTimes();
    }
    tournament.currentBracketID = self.bracketID;
    tournament.endTime = season.endTime.ToUniversalTime();
    SaveTournamentModel();
    MessageCenter::SendMessage(TypableMessage(MessageType::Model_Tournament_EnterSuccess)
                                   .Add(Id::SELF_ID, self)
                                   .Add(Id::ENEMY_ID, TournamentPlayerModel(reply.opponent()))
                                   .Add(Id::SEASON_INFO_ID, season)
                                   .Add(Id::IS_NEW_SEASON, isNewSeason));
    return true;
}

void TournamentCalls::RequestTournamentChangeTeam(const Team& heroFormation, const Team& petFormation) {
    TournamentChangeTeamRequest request;
    *request.mutable_self() = player<TournamentRules>().GetServerTournamentData(
        heroFormation, petFormation, model().tournamentModel->userTournamentID);
    APIManager::Request_TournamentChangeTeam(request, [heroFormation,
                                                       petFormation](const Response& response) {
        if (response.isSuccess)
            return MessageCenter::SendMessage(TypableMessage(MessageType::Model_Tournament_ChangeTeamSuccess)
                                                  .Add(Id::FORMATION_ID, std::optional(heroFormation))
                                                  .Add(Id::PET_FORMATION_ID, std::optional(petFormation)));
        TypableMessage failure(MessageType::Model_Tournament_ChangeTeamFailed);
        MessageCenter::SendMessage(AddOutcome(failure, response));
    });
}

// ------------------------------------------------------------------------------------------------- fighting

void TournamentCalls::RequestTournamentRefreshOpponent(const std::optional<CurrencyPriceModel>& price) {
    APIManager::Request_RefreshOpponent(WhenAnswered(
        TypableMessage(MessageType::Model_Tournament_RefreshOppenentFailed),
        [price](auto& self, const Payload& reply) { return self.HandleRefreshOpponent(reply, price); }));
}

// By now a new day may have made it free, or his gems have gone elsewhere.
bool TournamentCalls::HandleRefreshOpponent(const Payload& reply,
                                            const std::optional<CurrencyPriceModel>& price) {
    if (!reply.tournamentrefreshopponent().has_opponent()) return false;
    const bool isFree = !price || !player<TournamentRules>().GetTournamentRefreshOpponentPrice();
    if (!isFree && !player<Wallet>().AffordSpendCurrency(*price)) return false;
    TournamentModel& tournament = *model().tournamentModel;
    {
        const SaveScope scope(player().UserId());
        tournament.SetRefreshTimes(tournament.RefreshTimes() + 1);
        if (!isFree) player<Wallet>().SpendCurrency(*price, true);
        SaveTournamentModel();
    }
    TypableMessage message(MessageType::Model_Tournament_RefreshOppenentSuccess);
    message.Add(Id::ENEMY_ID, TournamentPlayerModel(reply.tournamentrefreshopponent().opponent()));
    if (!isFree) message.Add(Id::CURRENCY_PRICE, *price);
    MessageCenter::SendMessage(message);
    return true;
}

void TournamentCalls::RequestTournamentSubmitResult(const TournamentPlayerModel& attacker,
                                                    const TournamentPlayerModel& defender, bool isVictory) {
    TournamentSubmitResultRequest request;
    *request.mutable_attacker() = attacker.GenreateTournamentUserModel();
    *request.mutable_defender() = defender.GenreateTournamentUserModel();
    request.set_result(isVictory ? "won" : "lost");
    TypableMessage failure(MessageType::Model_Tournament_SubmitResultFailed);
    failure.Add(Id::FIGHT_RESULT, isVictory);
    player<GameActions>().Send(
        APIManager::Request_SubmitResult, std::move(request),
        WhenAnswered(failure, [isVictory, oldScore = attacker.score](auto& self, const Payload& reply) {
            return self.HandleSubmitResult(reply.tournamentsubmitresult(), isVictory, oldScore);
        }));
}

// The battle that hears of it pays the reward, and both are saved together.
bool TournamentCalls::HandleSubmitResult(const TournamentSubmitResultResponseData& reply, bool isVictory,
                                         int32_t oldScore) {
    if (!reply.has_self() || !reply.has_opponent()) return false;
    const SaveScope scope(player().UserId());
    TournamentModel& tournament = *model().tournamentModel;
    (isVictory ? tournament.victoryCount : tournament.defeatCount) += 1;
    SaveTournamentModel();
    MessageCenter::SendMessage(
        TypableMessage(MessageType::Model_Tournament_SubmitResultSuccess)
            .Add(Id::SELF_ID, TournamentPlayerModel(reply.self()))
            .Add(Id::ENEMY_ID, TournamentPlayerModel(reply.opponent()))
            .Add(Id::FIGHT_RESULT, isVictory)
            .Add(Id::SCORE_CHANGE, int32_t(CustomDouble(reply.self().score()) - oldScore)));
    return true;
}

// ---------------------------------------------------------------------------------- what is only looked at

void TournamentCalls::RequestTournamentGetRecords() {
    APIManager::Request_GetRecords(WhenAnswered(
        TypableMessage(MessageType::Model_Tournament_GetRecordsFailed), [](auto&, const Payload& reply) {
            const auto& records = reply.tournamentgetrecords().records();
            MessageCenter::SendMessage(TypableMessage(MessageType::Model_Tournament_GetRecordsSuccess)
                                           .Add(Id::RECORDS_ID, ReadAll<TournamentRecordModel>(records)));
            return true;
        }));
}

void TournamentCalls::RequestTournamentGetPastRankings(int page) {
    TournamentGetPastRankingsRequest request;
    request.set_page(page);
    APIManager::Request_GetPastRankings(
        request, WhenAnswered(TypableMessage(MessageType::Model_Tournament_GetPastRankingsFailed),
                              [](auto&, const Payload& reply) {
                                  TellRanking(
                                      TypableMessage(MessageType::Model_Tournament_GetPastRankingsSuccess),
                                      reply.tournamentgetpastrankings());
                                  return true;
                              }));
}

void TournamentCalls::RequestTournamentGetCurrentRankings(const std::string& bracketID, int page) {
    const bool isOwn = bracketID == model().tournamentModel->currentBracketID;
    const auto answered =
        WhenAnswered(TypableMessage(MessageType::Model_Tournament_GetCurrentRankingsFailed),
                     [isOwn, bracketID](auto&, const Payload& reply) {
                         TypableMessage message(MessageType::Model_Tournament_GetCurrentRankingsSuccess);
                         message.Add(Id::BRACKET_SELECT_ID, bracketID);
                         isOwn ? TellRanking(message, reply.tournamentgetcurrentrankingsownbracket())
                               : TellRanking(message, reply.tournamentgetcurrentrankingsotherbracket());
                         return true;
                     });
    if (isOwn) {
        TournamentGetCurrentRankingsOwnBracketRequest request;
        request.set_page(page);
        APIManager::Request_GetCurrentOwnRankings(request, answered);
    } else {
        TournamentGetCurrentRankingsOtherBracketRequest request;
        request.set_page(page);
        request.set_bracketid(bracketID);
        APIManager::Request_GetCurrentOtherRankings(request, answered);
    }
}

void TournamentCalls::RequestTournamentGetRewardsInfo(const TournamentSeasonConfigModel& config,
                                                      const std::string& bracketId) {
    TournamentGetRewardsInfoRequest request;
    request.set_bracketid(bracketId);
    request.set_seasonid(config.seasonID);
    APIManager::Request_GetRewardsInfo(
        request, WhenAnswered(TypableMessage(MessageType::Model_Tournament_GetRewardsInfoFailed),
                              [config, bracketId](auto&, const Payload& reply) {
                                  const auto& rewards = reply.tournamentgetrewardsinfo().rewards();
                                  MessageCenter::SendMessage(
                                      TypableMessage(MessageType::Model_Tournament_GetRewardsInfoSuccess)
                                          .Add(Id::REWARDS_ID, ReadAll<TournamentRewardModel>(rewards))
                                          .Add(Id::SEASON_INFO_ID, config)
                                          .Add(Id::BRACKET_SELECT_ID, bracketId));
                                  return true;
                              }));
}

}  // namespace game
