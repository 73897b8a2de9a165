#include "tournament/tournament_model.h"

#include "app/app_clock.h"
#include "player/day_change.h"
#include "proto/tournament_records.pb.h"
#include "storage/record_copy.h"
#include "storage/rows/adventure_rows.h"

namespace game {
namespace {

using Torvane::Game::PBTournamentModel;

const RecordCopy<DBTournamentModel, PBTournamentModel> TOURNAMENT_RECORD({{"Id", ""}});

}  // namespace

TournamentModel::TournamentModel() : m_asyncTime(AppClock::UtcNow()) {}

TournamentModel::TournamentModel(const DBTournamentModel& row)
    : currentSeasonID(row.currentSeasonID),
      currentBracketID(row.currentBracketID),
      victoryCount(row.victoryCount),
      defeatCount(row.defeatCount),
      maxPower(row.maxPower),
      m_asyncTime(DateTime::TryParse(row.asyncTime).value_or(AppClock::UtcNow()).WithKind(DateTimeKind::Utc)),
      m_attackTimes(row.attackTimes),
      m_refreshTimes(row.refreshTimes),
      m_isRefreshGroryStore(row.isRefreshGroryStore) {}

// A backup without a readable time begins a new day at the next look.
TournamentModel::TournamentModel(const PBTournamentModel& record)
    : TournamentModel(TOURNAMENT_RECORD.ToRow(record)) {
    m_asyncTime = DateTime::ParseOrMin(record.async_time()).WithKind(DateTimeKind::Utc);
}

DBTournamentModel TournamentModel::ToDBModel() const {
    return {.currentSeasonID = currentSeasonID,
            .currentBracketID = currentBracketID,
            .asyncTime = AppClock::FormatDateTimeToString(m_asyncTime),
            .victoryCount = double(victoryCount),
            .defeatCount = double(defeatCount),
            .refreshTimes = m_refreshTimes,
            .attackTimes = m_attackTimes,
            .isRefreshGroryStore = m_isRefreshGroryStore,
            .maxPower = maxPower};
}

PBTournamentModel TournamentModel::ConvertToProtoBuffer() const {
    return TOURNAMENT_RECORD.ToRecord(ToDBModel());
}

int32_t TournamentModel::AttackTimes() {
    ResetByDate();
    return m_attackTimes;
}
int32_t TournamentModel::RefreshTimes() {
    ResetByDate();
    return m_refreshTimes;
}
bool TournamentModel::IsRefreshGroryStore() {
    ResetByDate();
    return m_isRefreshGroryStore;
}
void TournamentModel::SetAttackTimes(int32_t times) { m_attackTimes = times; }
void TournamentModel::SetRefreshTimes(int32_t times) { m_refreshTimes = times; }
void TournamentModel::SetIsRefreshGroryStore(bool isDue) { m_isRefreshGroryStore = isDue; }

void TournamentModel::ResetByDate() {
    if (player<DayChange>().HasBegunSince(m_asyncTime)) ResetTimes();
}

void TournamentModel::ResetTimes() {
    m_refreshTimes = m_attackTimes = 0;
    m_asyncTime = AppClock::UtcNow();
    m_isRefreshGroryStore = true;
}

}  // namespace game
