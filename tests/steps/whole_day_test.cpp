// A player walks, turns his steps into energy and opens his chests: every step pays once, whatever happens.
#include "ads/ad_controller.h"
#include "app/identifies.h"
#include "player/flag_model.h"
#include "quests/quest_controller.h"
#include "quests/quest_model.h"
#include "tests/run_and_kill.h"
#include "tests/steps/steps_fixture.h"

namespace game {
namespace {

class WholeDayTest : public StepsFixture {
  protected:
    StepAlertModel Offer() {
        player<StepController>().ShowStepAlert(DateTime::Now());
        return dialogs.pages.back().parameters.Get<StepAlertModel>(Identifies::STEP_MODEL);
    }
    // The game ends and starts again, on the same phone.
    void StartAnew() {
        SignOut();
        DesktopPhone::Reset();
        SignIn();
        player<StepSources>().CheckThenStartPedometer();
        RunSeconds(4);
    }
};

TEST_F(WholeDayTest, EveryStepPaysExactlyOnce) {
    (void)AdController::Instance().HasAd();
    player<Wallet>().EarnCurrency(CurrencyType::GEM, 1000, true);
    StartCounting();
    const double energy = Have(CurrencyType::ENERGY);
    Walk(1000);
    player<StepController>().ConvertSteps(Offer());
    model().flagModel.canShowStepAlert = true;
    Walk(1000);
    player<StepController>().PayForSteps(Offer());
    model().flagModel.canShowStepAlert = true;
    Walk(1000);
    player<StepController>().WatchVideo(Offer());
    RunSeconds(1);
    const double earned = 100 + 160 + 120;
    EXPECT_NEAR(Have(CurrencyType::ENERGY), energy + earned, 0.001);

    StartAnew();
    EXPECT_EQ(Today().totalSteps, 3000);
    EXPECT_FALSE(player<StepController>().HasUnusedSteps(DateTime::Now()));
    EXPECT_NEAR(Have(CurrencyType::ENERGY), energy + earned, 0.001);
    Walk(500);
    EXPECT_EQ(Today().unusedSteps(), 500) << "the phone's total goes on where it was";
}

// The phone has counted since midnight: what was walked before the test doesn't count, and nothing after it
// is lost.
TEST_F(WholeDayTest, TheFirstWalksAfterTheStepTestCount) {
    model().flagModel.stepTestFinishedTime = 0;
    DesktopPhone::Current().Walk(800);
    RunSeconds(60);
    model().flagModel.stepTestFinishedTime = StepController::GetTodayZeroTime();
    Keep();
    player<StepSources>().AuthSyncOption(SyncOption::Phone);
    PedometerManagerWrapper::StartAccelerometerPedometer();
    Walk(5);
    PedometerManagerWrapper::StopAccelerometerPedometer();  // he looks for help
    RunSeconds(5);
    PedometerManagerWrapper::StartAccelerometerPedometer();
    Walk(7);
    EXPECT_EQ(Today().totalSteps, 12);
    PedometerManagerWrapper::StopAccelerometerPedometer();
    player<StepSources>().CheckThenStartPedometer();
    RunSeconds(4);
    Walk(500);
    EXPECT_EQ(Today().totalSteps, 512);
}

TEST_F(WholeDayTest, AfterACrashStepsDontCountForAQuestAgain) {
    tables.Write("PBQuestConfig",
                 "QuestID,QuestTypeID,MinPlayerLevel,MaxPlayerLevel,QuestConditionType,QuestParameterA\n"
                 "1,1,1,99,19,5000\n");
    ASSERT_TRUE(DBController::MoveUserDBAside(PLAYER));
    SetUp();
    StartCounting();
    Walk(1500);
    StartAnew();  // nothing was saved at the end
    EXPECT_EQ(player<QuestController>().GetQuestModel(1)->CurrentCount(), 1500);
}

// What the player has must fit together: each used step has brought its energy.
TEST_F(WholeDayTest, AKillNeverPaysTwiceAndNeverForNothing) {
    AddDay("2021-03-05", 900'000);
    player<StepDays>().SaveStepActivities();
    const double before = Have(CurrencyType::ENERGY);
    const auto convertTen = [this] {
        StepAlertModel offer{.dayString = "2021-03-05", .usedSteps = Today().usedSteps};
        offer.steps = 10;
        offer.energy = 1;
        player<StepController>().ConvertSteps(offer);
    };
    int used = 0;
    for (int round = 0; round < 8; ++round) {
        DBController::DisposeUserConnection();
        RunAndKill(device.GetDice(), [&](int) { convertTen(); });
        SignIn();
        EXPECT_GE(Today().usedSteps, used);
        used = Today().usedSteps;
        ASSERT_NEAR(Have(CurrencyType::ENERGY), before + used * 0.1, 0.001);
    }
    EXPECT_GT(used, 0);
}

}  // namespace
}  // namespace game
