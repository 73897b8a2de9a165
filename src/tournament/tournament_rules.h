#pragma once
#include <cstdint>
#include <optional>
#include <string>

#include "player/currency_price_model.h"
#include "player/formation.h"
#include "player/user_context.h"

namespace Torvane::Game {
class PBServerTournamentDataModel;
class PBServerTournamentUserModel;
}  // namespace Torvane::Game

namespace game {

struct TournamentPlayerModel;
struct TournamentRecordModel;

// What the tournament allows in a day and what more of it costs; the record by which the server knows the
// player; and how its own records look from his side.
class TournamentRules : public UserGroup {
  public:
    using UserGroup::UserGroup;
    using Team = Formation<std::string>;  // ids of heroes, or of pets

    static constexpr int32_t FREE_ATTACKS = 10;
    static constexpr int32_t FREE_REFRESHES = 20;

    // --- the day's fights, and looks for another opponent. Beyond them each one has a price
    bool IsMaxTournamentChallengeTimes() const;
    bool IsMaxTournamentRefreshTimes() const;
    std::optional<CurrencyPriceModel> GetTournamentRefreshAttackPrice() const;
    std::optional<CurrencyPriceModel> GetTournamentRefreshOpponentPrice() const;
    // What a fight is usually worth, to be told to the player. The server decides about the score, and the
    // battle pays the rest.
    static int32_t GetTournamentResultScore(bool isVictory) { return isVictory ? 25 : -25; }
    static CustomDouble GetTournamentResultGloryPoint(bool isVictory) { return isVictory ? 15 : 3; }
    static CustomDouble GetTournamentResultGem(bool isVictory) { return isVictory ? 20 : 10; }

    // --- the player, as the server gets to know him. He has no id before his first entry
    Torvane::Game::PBServerTournamentUserModel GetServerTournamentData(const Team& heroFormation,
                                                                       const Team& petFormation,
                                                                       const std::string& tournamentID) const;
    Torvane::Game::PBServerTournamentDataModel GenarateTournamentDataModel(const Team& heroFormation,
                                                                           const Team& petFormation) const;

    // The server's answer is that a fight or a whole season is void, and nothing that is sent again can
    // change that.
    static bool HasAccidentWhenTournament(int32_t errorCode);

    static std::string GetSeasonName(const std::string& id);
    static std::string GetBracketName(const std::string& id);

    // --- a fight of the log, in which the player may have been the one who was attacked
    const TournamentPlayerModel& GetTournamentUserModel(const TournamentRecordModel& record) const;
    const TournamentPlayerModel& GetTournamentEnemyModel(const TournamentRecordModel& record) const;
    int32_t GetTournamentRecordsUserScore(const TournamentRecordModel& record) const;

  private:
    bool HasAttacked(const TournamentRecordModel& record) const;
};

}  // namespace game
