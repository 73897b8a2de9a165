#pragma once
#include <cstdint>
#include <string>

#include "app/custom_double.h"
#include "app/date_time.h"

namespace Torvane::Game {
class PBTournamentModel;
}

namespace game {

struct DBTournamentModel;

// How the player stands in the tournament, as far as his phone has to remember it: the season that he entered
// last, and what he has used up of the day's fights. Everything else comes from the server.
struct TournamentModel {
    std::string currentSeasonID;   // of the last entry; empty before the first one
    std::string currentBracketID;  // his league in that season
    CustomDouble victoryCount;     // of that season, as the next one
    CustomDouble defeatCount;
    double maxPower = 0;  // the highest that a team of his ever had

    // Known since an entry, and never stored: when the season ends, and under which id others meet him there.
    DateTime endTime;
    std::string userTournamentID;

    TournamentModel();
    explicit TournamentModel(const DBTournamentModel& row);
    explicit TournamentModel(const Torvane::Game::PBTournamentModel& record);
    DBTournamentModel ToDBModel() const;
    Torvane::Game::PBTournamentModel ConvertToProtoBuffer() const;

    bool IsSelf(const std::string& tournamentID) const {
        return !tournamentID.empty() && tournamentID == userTournamentID;
    }

    // --- what the day allows. The first look after midnight, where the player lives, begins a new day
    int32_t AttackTimes();
    int32_t RefreshTimes();  // looks for other opponents
    void SetAttackTimes(int32_t times);
    void SetRefreshTimes(int32_t times);
    // The shop for glory has to make new offers.
    bool IsRefreshGroryStore();
    void SetIsRefreshGroryStore(bool isDue);
    void ResetTimes();

  private:
    void ResetByDate();

    DateTime m_asyncTime;  // when the day began, or the player his first one
    int32_t m_attackTimes = 0;
    int32_t m_refreshTimes = 0;
    bool m_isRefreshGroryStore = false;
};

}  // namespace game
