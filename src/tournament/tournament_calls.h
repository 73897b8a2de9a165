#pragma once
#include <functional>
#include <optional>
#include <string>

#include "player/currency_price_model.h"
#include "player/formation.h"
#include "player/user_context.h"

namespace marchlit::protobuf {
class APIResponseData;
class TournamentEnterResponseData;
class TournamentSubmitResultResponseData;
}  // namespace marchlit::protobuf

namespace game {

class Message;
struct Response;
struct TournamentPlayerModel;
struct TournamentSeasonConfigModel;

// What the tournament asks the server. Each call tells what became of it by a message of its own, such as
// Model_Tournament_EnterSuccess; TournamentIdentifies names what they carry. Nothing changes before the
// server has said yes, and a yes that lacks what the game needs counts as a no.
class TournamentCalls : public UserGroup {
  public:
    using UserGroup::UserGroup;
    using Team = Formation<std::string>;  // ids of heroes, or of pets

    // Brings the player, his opponent and the season; and begins a season that he hasn't entered yet.
    void RequestTournamentEnter();
    // Whoever asks takes the team over once it is accepted: see TournamentActions.
    void RequestTournamentChangeTeam(const Team& heroFormation, const Team& petFormation);
    // Spends the price, if there is one, when another opponent has come.
    void RequestTournamentRefreshOpponent(const std::optional<CurrencyPriceModel>& price);
    void RequestTournamentSubmitResult(const TournamentPlayerModel& attacker,
                                       const TournamentPlayerModel& defender, bool isVictory);

    // --- what is only looked at. Pages of rankings count from 1
    void RequestTournamentGetRecords();
    void RequestTournamentGetPastRankings(int page);
    void RequestTournamentGetCurrentRankings(const std::string& bracketID, int page);
    void RequestTournamentGetRewardsInfo(const TournamentSeasonConfigModel& config,
                                         const std::string& bracketId);

  private:
    using Payload = marchlit::protobuf::APIResponseData;
    // False when the reply lacks something.
    using Handler = std::function<bool(TournamentCalls& self, const Payload& reply)>;
    std::function<void(const Response&)> WhenAnswered(Message failure, Handler handle);

    bool HandleEnter(const marchlit::protobuf::TournamentEnterResponseData& reply);
    bool HandleRefreshOpponent(const Payload& reply, const std::optional<CurrencyPriceModel>& price);
    bool HandleSubmitResult(const marchlit::protobuf::TournamentSubmitResultResponseData& reply,
                            bool isVictory, int32_t oldScore);
    void SaveTournamentModel() const;
};

}  // namespace game
