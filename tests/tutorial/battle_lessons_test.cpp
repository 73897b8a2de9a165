#include "tutorial/battle_lessons.h"

#include "battle/modes/pve_battle_model.h"
#include "tests/player/player_fixture.h"
#include "tutorial/page_paths.h"
#include "tutorial/tutorial_model.h"

namespace game {
namespace {

class BattleLessonsTest : public PlayerFixture {
  protected:
    void SetUp() override {
        tables.Write("PBStageConfig", "StageID,StageGroupID\n10101,101\n10102,101\n10103,101\n");
        tables.Write("PBPlotConfig", "PlotID,NextPlotID,PlotEventType\n20802,-1,1\n");
        SignIn();
    }
    static bool FightsByItself(int32_t stage, bool before) {
        PVEBattleModel battle(stage);
        battle.isAuto = before;
        player<BattleLessons>().StartBattleTutorialLogic(stage, battle);
        return battle.isAuto;
    }
};

TEST_F(BattleLessonsTest, TheFirstBattleGoesByItselfAndTheSecondByHand) {
    EXPECT_TRUE(FightsByItself(10101, false));
    EXPECT_FALSE(FightsByItself(10102, true));
    EXPECT_TRUE(FightsByItself(10103, true));
    model().tutorialModel->TutorialFinished = true;
    Keep();
    EXPECT_FALSE(FightsByItself(10101, false));
    EXPECT_TRUE(FightsByItself(10102, true));
}

TEST_F(BattleLessonsTest, TheThirdWaitsUntilTheButtonIsExplained) {
    EXPECT_FALSE(player<BattleLessons>().StartBattleAutoTutorial(10102));
    EXPECT_TRUE(player<BattleLessons>().StartBattleAutoTutorial(10103));
    ASSERT_EQ(dialogs.pages.size(), 1u);
    dialogs.pages[0].parameters.Get<std::function<void()>>("CALLBACK")();
    ASSERT_EQ(dialogs.pages.size(), 2u);
    EXPECT_EQ(dialogs.pages[1].path, PagePaths::BattleTutorial);
    EXPECT_TRUE(dialogs.pages[1].parameters.Get<bool>(BattleLesson::IS_AUTO));
    model().tutorialModel->TutorialFinished = true;
    Keep();
    EXPECT_FALSE(player<BattleLessons>().StartBattleAutoTutorial(10103));
}

}  // namespace
}  // namespace game
