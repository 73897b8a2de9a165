#pragma once
#include <cstdint>
#include <string>
#include <vector>

#include "app/date_time.h"
#include "storage/rows/health_rows.h"

namespace Torvane::Game {
class PBDailyHealthModel;
class PBHealthAwardConfig;
}  // namespace Torvane::Game

namespace game {

// The ways to collect what a habit brings, as the tables number them.
enum class HealthAward : int32_t { Free = 1, Video = 2, Gems = 3 };

// One way to collect the reward of one try.
struct HealthReward {
    int32_t tiresIndex = 0;  // the try, from 0
    HealthAward rewardType = HealthAward::Free;
    bool collectCompelte = false;
};

// One day of one habit.
struct HealthDay {
    std::string recordDay;     // local, such as "2021-03-05"
    int32_t historyTires = 0;  // tries finished; of an earlier day 0 until it was made up for
    std::vector<HealthReward> rewards;

    HealthReward* Find(int32_t tries, HealthAward type);
};

// One of the player's healthy habits: what he has done of it today and in the last four days, the hours that
// he keeps it in, and the break that runs after a try. In place of the row's texts it has records and dates;
// all dates are universal. A habit that the tables no longer know is kept, and can't be done.
struct DailyHealthModel : DBDailyHealthModel {
    static constexpr int32_t SLEEP = 107;  // its hours can't be chosen anew every day
    static constexpr double DAYS_BETWEEN_CHOICES = 7;

    explicit DailyHealthModel(int32_t configId);
    explicit DailyHealthModel(const DBDailyHealthModel& row);
    explicit DailyHealthModel(const Torvane::Game::PBDailyHealthModel& record);
    DBDailyHealthModel ToDBModel() const;
    Torvane::Game::PBDailyHealthModel ConvertToProtoBuffer() const;

    HealthDay today;
    std::vector<HealthDay> earlierDays;  // in the order in which they ended
    DateTime asyncTime;                  // when the records were last brought up to the day
    DateTime lastColdDownCheckTime;
    DateTime lastConfigTime;    // when the player last chose his hours; empty for never
    bool hasNewRecord = false;  // a day has ended, and he hasn't made up for anything since

    const Torvane::Game::PBHealthAwardConfig* config() const;
    int32_t GetTriesLimit() const;
    double ColdDownRemindSeconds() const { return coldDownNeedSeconds - coldDownActiveSeconds; }

    // --- what can be done now. The first of these that holds is what the player sees; if none does, he has
    // missed the hours of today.
    bool IsFinishState() const;  // he can collect
    bool IsTriesMax() const;     // all of today is done
    bool IsInColddownTime() const { return ColdDownRemindSeconds() > 0; }
    bool IsNotStartState() const;  // its hours come later today

    bool IsConfigable() const;          // the player chooses its hours
    bool CheckSaveConfigState() const;  // and may do so now

    // Files the days that have passed, if any have. Setting the clock back or flying west brings no day
    // twice.
    void ResetQuestState();
    // Today's record, or that of an earlier day.
    HealthDay* FindDay(const std::string& day);
    // The ways to collect one try of today; once all are done, those of the last one.
    std::vector<HealthReward> GetTiresModels(int32_t tries) const;

  private:
    HealthDay MakeDay(DateTime day) const;
    void TakeFixedHours();
    bool HasHours() const;
    bool BetweenStartEndTime(double startHour, double endHour) const;
};

}  // namespace game
