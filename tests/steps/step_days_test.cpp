#include "proto/server_records.pb.h"
#include "proto/steps_records.pb.h"
#include "proto/user_record.pb.h"
#include "tests/steps/steps_fixture.h"

namespace game {
namespace {

using testing::ElementsAre;

class StepDaysTest : public StepsFixture {};

TEST_F(StepDaysTest, ADayCountsForTwoWeeks) {
    for (const auto& [day, counts] : {std::pair("2021-03-05", true),
                                      {"2021-02-19", true},
                                      {"2021-02-18", false},
                                      {"2021-03-06", true},
                                      {"5.3.2021", false},
                                      {"", false}})
        EXPECT_EQ(StepDays::CheckActivityDayValidState(day), counts) << day;
}

TEST_F(StepDaysTest, TheHistoryShowsAWeekAndNothingBeforeTheAccount) {
    EXPECT_EQ(player<StepDays>().GetHistoryDayStrings().size(), 7u);
    model().createTime = "2021-03-04T18:00:00.000";
    Keep();
    EXPECT_THAT(player<StepDays>().GetHistoryDayStrings(), ElementsAre("2021-03-04", "2021-03-05"));
}

TEST_F(StepDaysTest, ADayThatHadLeftTheWorkingListComesBackWhole) {
    for (int day = 1; day <= 20; ++day) AddDay(fmt::format("2021-02-{:02}", day), 1000 + day, 500).Collect(3);
    player<StepDays>().SaveStepActivities();
    SignIn();
    ASSERT_FALSE(player<StepDays>().GetStepActivityOfDate("2021-02-02"))
        << "only the last fourteen are loaded";
    player<StepController>().HasUnusedSteps(DateTime(2021, 2, 2));
    StepActivity& restored = player<StepDays>().GetOrCreateActivity("2021-02-02");
    EXPECT_EQ(restored.totalSteps, 1002);
    EXPECT_TRUE(restored.IsCollected(3));
    SignIn();
    EXPECT_EQ(player<StepDays>().GetHistoryActivityOfDate("2021-02-02").totalSteps, 1002);
}

TEST_F(StepDaysTest, ABackupBringsItsDaysAndLeavesTheEarlierOnes) {
    for (int day = 1; day <= 28; ++day) AddDay(fmt::format("2021-02-{:02}", day), 1000 + day, 500);
    player<StepDays>().SaveStepActivities();
    SignIn();  // only the last fourteen go into the backup
    const Torvane::Game::PBServerGameDataModel backup = ToProtoGameData(model());
    AddDay("2021-03-05", 700, 700);  // after the backup
    player<StepDays>().SaveStepActivities();
    for (const bool isNewPhone : {false, true}) {
        SignOut();
        if (isNewPhone) ASSERT_TRUE(DBController::MoveUserDBAside(PLAYER));
        SignInWith(backup);
        for (const bool isNextStart : {false, true}) {
            if (isNextStart) SignIn();
            const auto count = [](const char* day) { return player<StepDays>().GetStepsOfDate(day, true); };
            EXPECT_EQ(count("2021-02-28"), 1028) << isNewPhone << isNextStart;
            EXPECT_EQ(count("2021-02-02"), isNewPhone ? 0 : 1002) << isNextStart;
            EXPECT_EQ(count("2021-03-05"), 0) << "what came after the backup isn't in it";
        }
    }
}

TEST_F(StepDaysTest, ABackupBringsNoStepsThatNobodyCanWalk) {
    Torvane::Game::PBStepActivity record;
    for (const int32_t odd : {std::numeric_limits<int32_t>::min(), std::numeric_limits<int32_t>::max()}) {
        record.set_total_steps(odd);
        record.set_used_steps(odd);
        const StepActivity day(record);
        EXPECT_TRUE(day.totalSteps >= 0 && day.totalSteps < StepActivity::MAX_STEPS) << day.totalSteps;
        EXPECT_GE(day.usedSteps, 0);
    }
}

TEST_F(StepDaysTest, TheServerHearsOfToday) {
    AddDay("2021-03-04", 4000);
    AddDay("2021-03-05", 500);  // began while the game was open
    Torvane::Game::PBServerIOBaseRequestModel request;
    player<StepDays>().AddLatestDay(request);
    ASSERT_EQ(request.stepactivity_size(), 1);
    EXPECT_EQ(request.stepactivity(0).total_steps(), 500);
}

TEST_F(StepDaysTest, WonStepsCountForToday) {
    std::string told;
    MessageCenter::AddListener(MessageType::Model_CollectSteps_Successed, [&](Message& message) {
        told = message.Get<std::string>("Date") + (message.Get<bool>("IsRewards") ? " won" : "");
    });
    player<StepDays>().CollectStep(1000);
    EXPECT_EQ(Today().totalSteps, 1000);
    EXPECT_DOUBLE_EQ(Today().healthValue, 30);
    EXPECT_EQ(told, "2021-03-05 won");
    player<StepDays>().CollectStep(StepActivity::MAX_STEPS - 1000);
    EXPECT_EQ(Today().totalSteps, 1000) << "nobody walks that far";
}

}  // namespace
}  // namespace game
