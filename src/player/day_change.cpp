#include "player/day_change.h"

#include "app/app_clock.h"
#include "app/message_center.h"
#include "app/timer_manager.h"
#include "levelmap/stage_progress.h"
#include "player/timed_checks.h"
#include "steps/step_days.h"
#include "storage/save_scope.h"

namespace game {

void DayChange::Init() { m_lastLook = AppClock::UtcNow(); }

void DayChange::StartTimer() {
    TimerManager::AddListener(TimerManager::OnTimerEventHandler::To<&DayChange::OnTimer>(this),
                              TimerTypes::DAY_CHANGED, 1000);
}

void DayChange::OnTimer(int) {
    const DateTime now = AppClock::UtcNow();
    const bool isNewDay = TimedChecks::CheckDifferenceDayStatusUTC(m_lastLook, now);
    if (now > m_lastLook) m_lastLook = now;  // a clock that was set back brings no day twice
    if (!isNewDay) return;
    const SaveScope scope(player().UserId());
    player<StepDays>().HandleActivityWhenDayChange();
    player<StageProgress>().CheckThenResetSweepCount();
    MessageCenter::SendMessage(TypableMessage(MessageType::Day_Changed, this));
}

}  // namespace game
