/*
 * Keeps the player's own day and week and notices when a new one begins. The timer compares
 * universal moments and sends the message, while Look moves the saved local day forward and notes
 * when that was seen. The questions about day and week call Look first, so their answers don't
 * wait for the timer.
 */
#include "player/day_change.h"

#include "app/app_clock.h"
#include "app/date_time_util.h"
#include "app/message_center.h"
#include "app/timer_manager.h"
#include "levelmap/stage_progress.h"
#include "player/timed_checks.h"
#include "steps/step_days.h"
#include "storage/db_controller.h"
#include "storage/rows/player_rows.h"
#include "storage/save_scope.h"

namespace game {
namespace {

// SaveAll writes under these keys and Load looks for them; a changed key would orphan the saved
// values.
constexpr const char* DAY = "day";
constexpr const char* BEGIN = "dayBegin";
constexpr const char* WEEK_BEGIN = "weekBegin";

// No time zone is more than a day ahead of another: whatever lies beyond was written by a clock that was
// wrong. It may not stop the game until that time has come.
bool IsByWrongClock(DateTime moment, DateTime now) { return moment > now.AddDays(1); }

// Marks the parsed moment as universal, which is how SaveAll got it.
DateTime ReadUtc(const std::string& text) { return DateTime::ParseOrMin(text).WithKind(DateTimeKind::Utc); }

}  // namespace

void DayChange::Init() {
    m_lastLook = AppClock::UtcNow();
    Look();
}

void DayChange::StartTimer() {
    TimerManager::AddListener(TimerManager::OnTimerEventHandler::To<&DayChange::OnTimer>(this),
                              TimerTypes::DAY_CHANGED, 1000);
}

void DayChange::OnTimer(int) {
    const DateTime now = AppClock::UtcNow();
    // Must be asked before m_lastLook moves on, or the two moments would be the same.
    const bool isNewDay = TimedChecks::CheckDifferenceDayStatusUTC(m_lastLook, now);
    if (now > m_lastLook) m_lastLook = now;  // a clock that was set back brings no day twice
    if (!isNewDay) return;
    const SaveScope scope(player().UserId());
    player<StepDays>().HandleActivityWhenDayChange();
    player<StageProgress>().CheckThenResetSweepCount();
    MessageCenter::SendMessage(TypableMessage(MessageType::Day_Changed, this));
}

std::string DayChange::GetDay() {
    Look();
    return DateTimeUtil::ToDayString(m_day);
}

bool DayChange::HasBegunSince(DateTime moment) {
    Look();
    const DateTime now = AppClock::UtcNow();
    // A moment from a wrong clock counts as past, so a bad entry can't lock the player out of
    // daily things.
    return IsByWrongClock(moment, now) ||
           (moment < m_begin && TimedChecks::CheckDifferenceDayStatusUTC(moment, now));
}

bool DayChange::HasWeekBegunSince(DateTime moment) {
    Look();
    const DateTime now = AppClock::UtcNow();
    // Weeks are compared in local time, since his week turns at local midnight.
    return IsByWrongClock(moment, now) ||
           (moment < m_weekBegin && !DateTimeUtil::IsSameWeekWith(moment.ToLocalTime(), now.ToLocalTime()));
}

void DayChange::Look() {
    if (m_day == DateTime()) Load();
    const DateTime now = AppClock::UtcNow(), today = now.ToLocalTime().Date();
    // With the 22nd saved, a phone that shows the 21st changes nothing. With the 25th saved and
    // the 22nd shown, the saved day is too far ahead and gives way.
    if (today <= m_day && !IsByWrongClock(m_day, today)) return;
    // Needs the old m_day, so it stands before the assignment.
    if (!DateTimeUtil::IsSameWeekWith(m_day, today)) m_weekBegin = now;
    m_day = today;
    m_begin = now;
    SaveAll();
}

void DayChange::SaveAll() {
    // Before the first look there is no day, and saving would overwrite good rows with empty ones.
    if (m_day == DateTime()) return;
    const DBKVPair rows[] = {{DAY, DateTimeUtil::ToDayString(m_day)},
                             {BEGIN, AppClock::FormatDateTimeToString(m_begin)},
                             {WEEK_BEGIN, AppClock::FormatDateTimeToString(m_weekBegin)}};
    for (const DBKVPair& row : rows) (void)DBController::UpdateOrInsert(player().UserId(), row);
}

void DayChange::Load() {
    const auto rows = DBController::QueryAll<DBKVPair>(player().UserId());
    if (!rows) return;
    for (const DBKVPair& row : *rows) {
        if (row.key == DAY) m_day = DateTime::ParseOrMin(row.value);
        if (row.key == BEGIN) m_begin = ReadUtc(row.value);
        if (row.key == WEEK_BEGIN) m_weekBegin = ReadUtc(row.value);
    }
}

}  // namespace game
