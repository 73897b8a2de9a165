#include "player/timed_checks.h"

#include "account/cloud_backup.h"
#include "app/app_clock.h"
#include "health/daily_health_model.h"
#include "levelmap/stage_progress.h"
#include "player/currency_type.h"
#include "player/day_change.h"
#include "player/flag_model.h"
#include "player/wallet.h"
#include "runes/rune_model.h"
#include "tests/heard.h"
#include "tests/player/player_fixture.h"

namespace game {
namespace {

class TimedChecksTest : public PlayerFixture {
  protected:
    TimedChecksTest() { SignIn(); }
};

TEST_F(TimedChecksTest, CountsAllPeriodsThatPassedWhileTheGameWasClosed) {
    constexpr double PERIOD = 600;
    tables.Write("PBExploreAreaConfig", "ExploreAreaID,RecoverTime\n1,10\n");
    model().newestExploreAreaId = 1;
    model().apLimit = 99;
    Keep();
    TimedChecks& checks = player<TimedChecks>();
    const auto getPoints = [] { return player<Wallet>().GetCurrencyCount(CurrencyType::ACTION_POINT); };
    struct Case {
        double active, passed, expectedActive;
        int expectedPeriods;
    };
    for (const auto& [active, passed, expectedActive, expectedPeriods] :
         {Case{0, 400, 400, 0}, Case{500, 250, 150, 1}, Case{0, 5 * PERIOD + 7, 7, 5}}) {
        const CustomDouble before = getPoints();
        checks.RefreshNextTimer(TimerTypes::ACTION_POINT_RECOVERY, PERIOD, active, false, 500);
        device.Advance(passed);
        checks.OnTimerEventHandler(TimerTypes::ACTION_POINT_RECOVERY);
        EXPECT_NEAR(checks.GetTimerRecord(TimerTypes::ACTION_POINT_RECOVERY)->activeSeconds, expectedActive,
                    0.01);
        EXPECT_EQ(getPoints(), before + expectedPeriods) << "one comes back with each";
    }
}

// One bad number in a save would otherwise never end, or bring everything at once.
TEST_F(TimedChecksTest, APeriodOfNothingBecomesTheUsualOne) {
    TimedChecks& checks = player<TimedChecks>();
    for (const double need : {0.0, -5.0}) {
        checks.RefreshNextTimer(TimerTypes::STAMINA_RECOVERY, need, 0, false, 500);
        device.Advance(60);
        checks.OnTimerEventHandler(TimerTypes::STAMINA_RECOVERY);
        EXPECT_EQ(checks.GetTimerRecord(TimerTypes::STAMINA_RECOVERY)->needSeconds, 31'536'000);
    }
}

TEST_F(TimedChecksTest, AClockThatWasSetBackBringsNothing) {
    TimedChecks& checks = player<TimedChecks>();
    checks.RefreshNextTimer(99, 1000, 0, false, 500);
    const double checkTime = checks.GetTimerRecord(99)->checkTime;
    device.SetUtcTicks(device.UtcTicks() - 10'000'000LL * 500);
    checks.OnTimerEventHandler(99);
    EXPECT_EQ(checks.GetTimerRecord(99)->activeSeconds, 0);
    EXPECT_EQ(checks.GetTimerRecord(99)->checkTime, checkTime);
}

TEST_F(TimedChecksTest, EachLocalMidnightBeginsANewDayOnce) {
    device.facts.timeZone = "Asia/Tokyo";  // midnight is at 15:00 universal time
    const Heard heard{MessageType::Day_Changed};
    const auto countDays = [&] { return heard.Count(MessageType::Day_Changed); };
    Play(10);
    EXPECT_EQ(countDays(), 0);
    Play(15 * 3600);
    EXPECT_EQ(countDays(), 1);
    Play(3600);
    EXPECT_EQ(countDays(), 1);
    Play(3 * 86'400);
    EXPECT_EQ(countDays(), 2) << "three nights away are one change";
}

// Else each flight west, or a phone that is set to another zone and back, would bring the day's gifts again.
TEST_F(TimedChecksTest, ADayThatHasBegunIsntGivenAgain) {
    const auto arrive = [&](const char* zone, double hours) {
        device.facts.timeZone = zone;
        device.Advance(hours * 3600);
        SignIn();
    };
    const auto use = [&] {  // what it gives, if it is there
        FlagModel& flags = model().flagModel;
        const bool isThere = flags.sweepDay != player<DayChange>().GetDay() || model().apPurchaseCount == 0;
        player<StageProgress>().CheckThenResetSweepCount();
        model().apPurchaseCount = 1;
        Keep();
        return isThere;
    };
    arrive("Asia/Tokyo", 16);  // the clock began at midnight in London: it is one in the morning
    EXPECT_EQ(player<DayChange>().GetDay(), "2020-01-02");
    const DateTime first = DateTime::UtcNow();
    EXPECT_TRUE(use());
    for (const char* zone : {"America/Los_Angeles", "Asia/Tokyo", "America/Los_Angeles"}) {
        arrive(zone, 0.1);
        EXPECT_FALSE(use()) << zone;
    }
    arrive("America/Los_Angeles", 16);
    EXPECT_EQ(DateTime::Now().Day(), 2) << "the same day once more";
    EXPECT_FALSE(use());
    EXPECT_FALSE(player<DayChange>().HasBegunSince(first));
    arrive("America/Los_Angeles", 24);
    EXPECT_TRUE(use());
    EXPECT_TRUE(player<DayChange>().HasBegunSince(first));
}

TEST_F(TimedChecksTest, AWeekThatHasBegunIsntGivenAgain) {
    const auto arrive = [&](const char* zone, double hours) {
        device.facts.timeZone = zone;
        device.Advance(hours * 3600);
        SignIn();
        return DateTime::UtcNow();
    };
    const DateTime firstWeek = arrive("Asia/Tokyo", 1);
    const DateTime monday = arrive("Asia/Tokyo", 4 * 24 + 15);
    EXPECT_EQ(DateTime::Now().Day(), 6);
    EXPECT_TRUE(player<DayChange>().HasWeekBegunSince(firstWeek));
    for (const double hours : {1, 24, 24}) {  // Sunday, Monday and Tuesday
        arrive("America/Los_Angeles", hours);
        EXPECT_FALSE(player<DayChange>().HasWeekBegunSince(monday));
    }
    arrive("America/Los_Angeles", 6 * 24);
    EXPECT_TRUE(player<DayChange>().HasWeekBegunSince(monday));
}

TEST_F(TimedChecksTest, ADayThatBeginsWhileALoginIsCheckedIsKept) {
    device.Advance(24 * 3600);
    AppState::IsValidByLoginFlow = false;
    const std::string day = player<DayChange>().GetDay();
    AppState::IsValidByLoginFlow = true;
    Keep();
    device.facts.timeZone = "America/Los_Angeles";
    SignIn();
    EXPECT_EQ(player<DayChange>().GetDay(), day);
}

// A clock that stood far ahead for a while doesn't take the next days.
TEST_F(TimedChecksTest, AWrongClockDoesntHoldTheDay) {
    device.Advance(40 * 86'400.0);
    EXPECT_EQ(player<DayChange>().GetDay(), "2020-02-10");
    MiningModel mine(1);
    DailyHealthModel habit(1);
    TimedChecks& checks = player<TimedChecks>();
    checks.RefreshNextTimer(99, 1000, 0, false, 500);
    model().BackupTimeServerUTC = AppClock::UtcNow();
    Keep();
    device.Advance(-39 * 86'400.0);
    AppState::runningMode = AppRunningMode::NormalMode;
    device.facts.reachability = engine::Reachability::LocalNetwork;
    EXPECT_TRUE(CloudBackup::IsNeededUploadData());
    EXPECT_EQ(player<DayChange>().GetDay(), "2020-01-02");
    EXPECT_TRUE(mine.ResetData()) << "digs again today";
    EXPECT_FALSE(mine.ResetData()) << "once";
    habit.ResetQuestState();
    EXPECT_EQ(habit.today.recordDay, "2020-01-02");
    for (int look = 0; look < 2; ++look) {
        checks.OnTimerEventHandler(99);
        EXPECT_EQ(checks.GetTimerRecord(99)->activeSeconds, look * 60);
        device.Advance(60);
    }
}

}  // namespace
}  // namespace game
