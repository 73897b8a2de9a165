#pragma once
#include <cstdint>
#include <map>
#include <string>

#include "app/date_time.h"
#include "player/user_context.h"
#include "storage/rows/phone_rows.h"

namespace game {

struct StepActivity;

// Sees to it that each step counts once, wherever the player takes it. Sources tell how many steps a day has
// had; but a flight moves midnight, and another phone has counted other steps. Then the days keep what they
// hold, and only what is walked after the last reading is added to them.
class StepReadings : public UserGroup {
  public:
    using UserGroup::UserGroup;

    // Looks whether the player has another time zone or another phone since the last reading. If so, answers
    // to what a source was asked before are void. Call it before one is asked, and before its answer is
    // entered.
    bool NoticeMove();
    // Enters what a source that was asked at that time tells of a day, and says by how many steps the day has
    // grown. Days never shrink.
    int32_t Enter(StepActivity& day, int32_t reportedSteps, DateTime askedAt);
    // Adds steps of which no source tells.
    void AddExtraSteps(StepActivity& day, int32_t steps);
    // How many of a day's steps its source has counted.
    int32_t CountOfSource(const StepActivity& day);
    // What was walked before this moment, in Unix seconds, is in the days already.
    int64_t GetCountFrom() { return GetLast().countFrom; }
    // The day until which the player's steps were read; today when they never were.
    std::string GetLastDay();
    // What a phone begins with that has taken a backup.
    static DBStepReading MakeForBackup(const UserModel& backup);
    void SaveAll();
    // Begins those of the last days on which the game wasn't opened, with the present source.
    void CreateHistoryDays();

  private:
    DBStepReading& GetLast();
    int32_t EstimateReport(const StepActivity& day);
    void SetExtraSteps(const StepActivity& day, int32_t steps);
    void Remember(const StepActivity& day, DateTime askedAt);

    DBStepReading m_last;
    std::map<std::string, int32_t> m_extraSteps;  // by day
    bool m_isLoaded = false;
};

}  // namespace game
