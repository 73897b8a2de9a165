/*
 * Counts real time into the records of model().timerRecords and hands what it brought to the
 * feature concerned. CheckTimers clears old listeners, starts the global timer, then resumes or
 * begins the records. After that each tick reaches OnTimerEventHandler, which measures the seconds
 * since checkTime, closes periods that have run out and passes the finished periods and the
 * seconds to OnTimerBusinessLogicHandler. As the measure is a difference of clock times, a short
 * tick and a whole night take the same path.
 */
#include "player/timed_checks.h"

#include <algorithm>
#include <cmath>

#include "app/app_clock.h"
#include "app/date_time_util.h"
#include "app/timer_manager.h"
#include "explore/action_points.h"
#include "explore/explore_controller.h"
#include "health/daily_health_controller.h"
#include "levelmap/land_coins.h"
#include "player/day_change.h"
#include "player/flag_model.h"
#include "player/stored_feature.h"
#include "player/stored_rows.h"
#include "player/user_model.h"
#include "steps/energy.h"
#include "storage/rows/settings_rows.h"
#include "storage/save_scope.h"
#include "store/item_store_controller.h"

namespace game {
namespace {

// YEAR is the period for owners that work with the seconds passed and don't care when a period
// ends.
constexpr double SECONDS_A_DAY = 86'400, YEAR = 365 * SECONDS_A_DAY;  // seconds
constexpr double OFTEN = 500;                                         // milliseconds
constexpr double MINUTE = 60'000;
constexpr std::array SHOPS = {TimerTypes::STORE_HERO_REFRESH, TimerTypes::STORE_GEAR_REFRESH,
                              TimerTypes::STORE_GUILD_REFRESH, TimerTypes::STORE_SKIN_REFRESH};

double Now() { return DateTimeUtil::ToUnixTimestamp(AppClock::UtcNow()); }

}  // namespace

void TimedChecks::CheckTimers() {
    TimerManager::RemoveAllListeners();
    TimerManager::StartTimer(1);
    CheckStoreTimers();
    CheckStageTimer();
    // Counts the time away first: ResumeOrStart would replace a finished record by one that starts
    // now, and the seconds since its checkTime would be lost.
    OnTimerEventHandler(TimerTypes::STAMINA_RECOVERY);
    ResumeOrStart(TimerTypes::STAMINA_RECOVERY, YEAR, MINUTE);
    player<ActionPoints>().CheckActionPointTimer();
    CheckExploreTimer(false);
    player<DailyHealthController>().InitTimerLogic();
    player<ExploreController>().CheckExploreTaskTimer();
    player<DayChange>().StartTimer();
}

void TimedChecks::CheckStoreTimers() {
    for (const int32_t shop : SHOPS) {
        // A running record keeps its own needSeconds, so the 0 isn't used. Until the flag is set,
        // shops without a running record get a new period here.
        if (IsTimerNeedResume(shop))
            ResumeOrStart(shop, 0, OFTEN);
        else if (!model().flagModel.isFirstTimeResumeStoreTimer)
            RefreshNextTimer(shop, ItemStoreController::RefreshTime(shop), 0, true, OFTEN);
    }
    // exchange sets the flag and returns its old value, so the flags are saved just once.
    if (std::exchange(model().flagModel.isFirstTimeResumeStoreTimer, true)) return;
    STORED_FLAGS.save(model());
}

void TimedChecks::CheckStoreTimer(int32_t type) {
    if (!GetTimerRecord(type)) RefreshNextTimer(type, ItemStoreController::RefreshTime(type), 0, true, OFTEN);
}

void TimedChecks::CheckStageTimer() {
    for (const int32_t land : player<LandCoins>().GetProducingLands()) ResumeOrStart(land, YEAR, OFTEN);
}

void TimedChecks::CheckExploreTimer(bool force) {
    if (!GetTimerRecord(TimerTypes::EXPLORE_REFRESH) && !force) return;
    OnTimerEventHandler(TimerTypes::EXPLORE_REFRESH);
    ResumeOrStart(TimerTypes::EXPLORE_REFRESH, EXPLORE_REFRESH_TIME, OFTEN);
}

// Null if the type has no record. The pointer is borrowed from the map: don't use it after
// RefreshNextTimer or RemoveTimer for the same type.
TimerRecordModel* TimedChecks::GetTimerRecord(int32_t type) const {
    const auto* record = model().timerRecords.Find(type);
    return record ? record->get() : nullptr;
}

bool TimedChecks::IsTimerNeedResume(int32_t type) const {
    const TimerRecordModel* record = GetTimerRecord(type);
    return record && !record->IsFinished();
}

void TimedChecks::RefreshNextTimer(int32_t type, double needSeconds, double activeSeconds, bool isNeedStart,
                                   double triggerMilliSeconds) {
    // Puts a new object in place of the old one with checkTime at now, so earlier time counts only
    // if it is in activeSeconds. The row isn't written here; SaveRecord does that.
    model().timerRecords[type] =
        std::make_shared<TimerRecordModel>(DBTimerRecordModel{type, needSeconds, activeSeconds, Now()});
    if (isNeedStart)
        TimerManager::AddListener(
            TimerManager::OnTimerEventHandler::To<&TimedChecks::OnTimerEventHandler>(this), type,
            triggerMilliSeconds);
}

void TimedChecks::ResumeOrStart(int32_t type, double needSeconds, double triggerMilliSeconds) {
    if (!IsTimerNeedResume(type)) return RefreshNextTimer(type, needSeconds, 0, true, triggerMilliSeconds);
    TimerManager::AddListener(TimerManager::OnTimerEventHandler::To<&TimedChecks::OnTimerEventHandler>(this),
                              type, triggerMilliSeconds);
}

void TimedChecks::RemoveTimer(int32_t type) {
    if (const TimerRecordModel* record = GetTimerRecord(type)) DeleteRow(model(), *record);
    model().timerRecords.erase(type);
    TimerManager::RemoveListener(
        TimerManager::OnTimerEventHandler::To<&TimedChecks::OnTimerEventHandler>(this), type);
}

// A new record's period follows the rules of its type; all others go on as they were.
double TimedChecks::GetNextPeriod(const TimerRecordModel& record) const {
    double seconds = record.needSeconds;
    if (record.type == TimerTypes::EXPLORE_REFRESH) seconds = EXPLORE_REFRESH_TIME;
    if (record.type == TimerTypes::ACTION_POINT_RECOVERY)
        seconds = player<ActionPoints>().GetActionPointRecoverTime();
    if (std::ranges::find(SHOPS, record.type) != SHOPS.end() && seconds <= 0)
        seconds = ItemStoreController::RefreshTime(record.type);
    // The caller divides by this period and takes fmod with it; a 0 would put NaN into
    // activeSeconds.
    return seconds > 0 ? seconds : YEAR;  // one that never ends would bring everything at once
}

void TimedChecks::OnTimerEventHandler(int type) {
    TimerRecordModel* record = GetTimerRecord(type);
    if (!record) return;
    const double now = Now();
    // Never yet, or by a clock that stood far ahead.
    if (record->checkTime < 1 || record->checkTime > now + SECONDS_A_DAY) record->checkTime = now;
    const double passed = now - record->checkTime;
    if (!(passed > 0)) return;  // the clock was set back: wait until it has caught up

    int32_t finishedTimes = 0;
    if (passed < record->remainSeconds()) {
        record->activeSeconds += passed;
    } else {
        const double period = GetNextPeriod(*record);
        // With a period of 43,200, 10,000 seconds remaining and 100,000 passed, 90,000 lie beyond
        // the first end. That makes 1 + 2 finished periods, and the new record starts with 3,600
        // seconds already active. A record that was overdue before counts as having 0 remaining,
        // so its excess isn't added to the time passed.
        const double beyond = passed - std::max(record->remainSeconds(), 0.0);
        finishedTimes = int32_t(std::min(1 + std::floor(beyond / period), double(INT32_MAX)));
        RefreshNextTimer(type, period, std::fmod(beyond, period), true, OFTEN);
    }
    // Looked up again, because RefreshNextTimer may have replaced the object that record points
    // to. It also read the clock itself; going back to now keeps the moments in between for the
    // next look.
    GetTimerRecord(type)->checkTime = now;  // first, since its owner may save what the time has brought
    const SaveScope scope(player().UserId());
    OnTimerBusinessLogicHandler(type, finishedTimes, passed);
}

// Lands and stamina work with the seconds, shops and action points with the number of finished
// periods, which is 0 on most ticks. The journeys are renewed once, however many periods have
// ended.
void TimedChecks::OnTimerBusinessLogicHandler(int32_t type, int32_t finishedTimes, double totalDeltaSeconds) {
    if (std::ranges::find(LandCoins::GetAllStageGroupIDs(), type) != LandCoins::GetAllStageGroupIDs().end())
        return player<LandCoins>().HandleLevelMapCurrencyGenerator(type, totalDeltaSeconds);
    if (std::ranges::find(SHOPS, type) != SHOPS.end())
        return player<ItemStoreController>().HandleStoreRefreshBusinessLogic(type, finishedTimes);
    if (type == TimerTypes::STAMINA_RECOVERY)
        return player<Energy>().HandleStaminaBusinessLogic(totalDeltaSeconds);
    if (type == TimerTypes::ACTION_POINT_RECOVERY)
        return player<ActionPoints>().HandleActionPointBusinessLogic(finishedTimes);
    if (type == TimerTypes::EXPLORE_REFRESH && finishedTimes > 0)
        player<ExploreController>().HandleExploreRefreshBusinessLogic();
}

void TimedChecks::SaveRecord(int32_t type) const {
    if (const TimerRecordModel* record = GetTimerRecord(type)) SaveRow(model(), *record);
}

// Both times become local before the hour is cut off: two hours east of UTC, 21:30 and 22:30 UTC
// fall on different days. A clock that went back gives false.
bool TimedChecks::CheckDifferenceDayStatusUTC(DateTime asyncTime, DateTime utcNow) {
    return utcNow.ToLocalTime().Date() > asyncTime.ToLocalTime().Date();
}

}  // namespace game
