#pragma once
#include <cstdint>

#include "player/timer_record_model.h"
#include "player/user_context.h"

namespace game {

class DateTime;

// Brings up to date what comes back or renews with time: stamina, action points, the lands' coins, the shops'
// offers, the journeys. Each has a record that lasts beyond the game: the first look after a night counts the
// whole night at once.
class TimedChecks : public UserGroup {
  public:
    using UserGroup::UserGroup;

    static constexpr double EXPLORE_REFRESH_TIME = 43'200;  // seconds

    // Starts the global timer, and with it all of this.
    void CheckTimers();
    // Gives a shop that has renewed its offers its next period, unless one runs.
    void CheckStoreTimer(int32_t type);
    // Without force, only for players who have seen the journeys already.
    void CheckExploreTimer(bool force);

    TimerRecordModel* GetTimerRecord(int32_t type) const;
    bool IsTimerNeedResume(int32_t type) const;
    // Begins a period in place of the running one; a timer calls on from then on.
    void RefreshNextTimer(int32_t type, double needSeconds, double activeSeconds, bool isNeedStart,
                          double triggerMilliSeconds);
    // Goes on with a record that runs, or begins a new period.
    void ResumeOrStart(int32_t type, double needSeconds, double triggerMilliSeconds);
    void RemoveTimer(int32_t type);
    // Counts the time since the last look. Whoever wants the newest state at once calls it.
    void OnTimerEventHandler(int type);

    // Writes one record, so that what its time has brought can't come twice.
    void SaveRecord(int32_t type) const;

    // Whether it is a later day for the player than it was at the first time; both are universal.
    static bool CheckDifferenceDayStatusUTC(DateTime asyncTime, DateTime utcNow);

  private:
    void CheckStoreTimers();
    void CheckStageTimer();
    double GetNextPeriod(const TimerRecordModel& record) const;
    void OnTimerBusinessLogicHandler(int32_t type, int32_t finishedTimes, double totalDeltaSeconds);
};

}  // namespace game
