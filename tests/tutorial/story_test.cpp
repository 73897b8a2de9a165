#include "app/identifies.h"
#include "battle/battle_type.h"
#include "player/flag_model.h"
#include "tests/player/player_fixture.h"
#include "tutorial/page_paths.h"
#include "tutorial/story_controller.h"

namespace game {
namespace {

using Teller = std::function<void(std::function<void()> next)>;

class StoryTest : public PlayerFixture {
  protected:
    void SetUp() override {
        tables.Write(
            "PBPlotConfig",
            "PlotID,NextPlotID,PlotEventType,FocusCharacterPosition,PlotCharacterAID,PlotCharacterBID\n"
            "5,50,1,0,13,1\n50,51,1,1,13,1\n51,-1,1,0,13,1\n"
            "7,8,1,0,13,1\n8,7,1,0,13,1\n");
        tables.Write("PBStageConfig", "StageID,PrewarPlotID,PostwarPlotID\n10101,5|7,\n10102,-1,5\n");
        tables.Write("PBStageGroupConfig", "StageGroupID,AfterDownPlotID\n101,5\n102,\n");
        SignIn();
    }
};

TEST_F(StoryTest, FollowsItsLinesToTheEnd) {
    std::vector<std::string> keys;
    for (const DailogTask& task : StoryController::GenAllTaskOfAPlot(5)) keys.push_back(task.SubtitleKey);
    EXPECT_THAT(keys, testing::ElementsAre("plog.dailog.5", "plog.dailog.50", "plog.dailog.51"));
    EXPECT_THAT(StoryController::GenAllTaskOfAPlot(6), testing::IsEmpty());
    EXPECT_LT(StoryController::GenAllTaskOfAPlot(7).size(), 1000u) << "a circle ends";
}

TEST_F(StoryTest, TellsWhatThereIsAndElseGoesOnAtOnce) {
    struct Case {
        const char* when;
        Teller run;
        int mode;  // -1: nothing is told
    };
    const auto before = [](BattleType type, int32_t stage) -> Teller {
        return [=](auto next) { StoryController::RunStoryBefroeBattle(type, stage, next); };
    };
    const Case CASES[] = {
        {"before a stage", before(BattleType::PVE, 10101), 1},
        {"before a tournament's fight", before(BattleType::PVP, 10101), -1},
        {"a stage that has none", before(BattleType::PVE, 10102), -1},
        {"a stage that isn't there", before(BattleType::PVE, 9), -1},
        {"after a stage", [](auto next) { StoryController::RunStoryAfterBattle(10102, next); }, 1},
        {"none after it", [](auto next) { StoryController::RunStoryAfterBattle(10101, next); }, -1},
        {"a land is free", [](auto next) { StoryController::RunStoryInClearAnimation(101, next); }, 3},
        {"a silent land", [](auto next) { StoryController::RunStoryInClearAnimation(102, next); }, -1},
        {"in the tutorial", [](auto next) { StoryController::RunStoryAtTutorial(5, next); }, 2},
        {"a story that isn't there", [](auto next) { StoryController::RunStoryAtTutorial(6, next); }, -1},
    };
    for (const Case& each : CASES) {
        SCOPED_TRACE(each.when);
        dialogs.pages.clear();
        bool wentOn = false;
        each.run([&] { wentOn = true; });
        EXPECT_EQ(wentOn, each.mode < 0);
        ASSERT_EQ(dialogs.pages.size(), each.mode < 0 ? 0u : 1u);
        if (each.mode < 0) continue;
        EXPECT_EQ(dialogs.pages[0].path, PagePaths::Story);
        EXPECT_EQ(dialogs.pages[0].parameters.Get<int>("MODEL"), each.mode);
        EXPECT_EQ(dialogs.pages[0].parameters.Get<std::vector<DailogTask>>(Identifies::PLOT_TASKS).size(),
                  3u);
        dialogs.pages[0].parameters.Get<std::function<void()>>("CALLBACK")();
        EXPECT_TRUE(wentOn);
    }
}

TEST_F(StoryTest, TheBeginningIsToldUntilItWasHeard) {
    int heard = 0, skipped = 0;
    const auto start = [&] {
        StoryController::RunStoryAtGameStarting(
            5, [&] { ++heard; }, [&] { ++skipped; });
    };
    model().userName = "Wanderer";
    start();
    EXPECT_EQ(model().userName, "") << "he is asked on the way";
    EXPECT_THAT(model().ABTestFlag, testing::AnyOf(1, 2));
    EXPECT_EQ(dialogs.pages.size(), 1u);
    model().flagModel.showStartingStory_Ever = true;
    model().userName = "Wanderer";
    Keep();
    start();
    EXPECT_EQ(skipped, 1);
    EXPECT_EQ(model().userName, "Wanderer");
}

}  // namespace
}  // namespace game
