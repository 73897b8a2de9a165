#include "steps/player_buffs.h"

#include "app/date_time_util.h"
#include "steps/energy.h"
#include "steps/player_buff_texts.h"
#include "steps/step_models.h"
#include "talents/talents.h"
#include "tests/player/player_fixture.h"

namespace game {
namespace {

class PlayerBuffsTest : public PlayerFixture {
  protected:
    PlayerBuffsTest() {
        tables.Write("PBPlayerBuffConfig",
                     "PlayerBuffID,PlayerBuffMaxSteps,PlayerBuffParameterA\n"
                     "101,8000,0.1\n102,0,0.7\n103,3000,0.2\n104,20000,0.05\n");
        tables.Write("PBTechnologyConfig",
                     "TechnologyID,TechnologyTypeID,TechnologyMaxLevel,TechnologyParameterA,"
                     "TechnologyParameterB\n"
                     "1,13,1,102,1\n2,13,1,101,1\n3,14,3,101|102|101,0.01|0.02|0.04\n4,10,2,,0.005|0.005\n");
        tables.Write("PBPlayerLevelConfig", "PlayerLevel,ConvertToEnergyNum\n1,0.1\n");
        SignIn();
        activity = std::make_shared<StepActivity>(
            DBStepActivity{.date = DateTimeUtil::ToDayString(DateTime::Now()), .energyRate = 0.1});
        model().stepActivities.push_back(activity);
        Keep();
    }
    static double Rate(int32_t id, bool checksLimit = true) {
        return player<PlayerBuffs>().GetPlayerBuffForStep(id, checksLimit);
    }

    std::shared_ptr<StepActivity> activity;
};

TEST_F(PlayerBuffsTest, TalentsSwitchThemOnAndRaiseThem) {
    for (const int32_t talent : {1, 3}) player<Talents>().EarnTech(talent, 1);
    const auto isActive = [](int32_t id) { return player<PlayerBuffs>().IsPlayerBuffActive(id); };
    EXPECT_FALSE(isActive(101)) << "the first talent is for another buff";
    EXPECT_FALSE(isActive(102));
    EXPECT_TRUE(isActive(103) && isActive(104));
    EXPECT_FALSE(isActive(105));
    EXPECT_EQ(Rate(101), 0);
    player<Talents>().EarnTech(2, 1);
    EXPECT_DOUBLE_EQ(Rate(101), 0.11);
    player<Talents>().EarnTech(3, 2);
    EXPECT_DOUBLE_EQ(Rate(101), 0.15);
    EXPECT_DOUBLE_EQ(player<PlayerBuffs>().GetTotalTalentBuffRate(), 0.4);
    player<Talents>().EarnTech(4, 1);
    EXPECT_TRUE(isActive(102));
    EXPECT_EQ(Rate(102), 0) << "its worth is part of each step's energy";
}

TEST_F(PlayerBuffsTest, TheyEndWithTheDaysSteps) {
    const std::tuple<int32_t, double, double> cases[] = {{2999, 0.2, 0.05}, {3000, 0, 0.05}, {20'000, 0, 0}};
    for (const auto& [steps, early, far] : cases) {
        activity->usedSteps = steps;
        EXPECT_EQ(Rate(103), early) << steps;
        EXPECT_EQ(Rate(104), far) << steps;
        EXPECT_EQ(Rate(103, false), 0.2) << steps;
    }
    EXPECT_EQ(player<PlayerBuffs>().GetPlayerBuffForStep(103, "2019-12-30", false), 0)
        << "a day without steps";
    Keep();
}

TEST_F(PlayerBuffsTest, BetterStepsCountFromTheMomentTheyAreLearned) {
    player<Talents>().EarnTech(4, 2);
    player<Energy>().UpdateTodayEnergyRate();
    EXPECT_DOUBLE_EQ(activity->energyRate, 0.11);
}

TEST_F(PlayerBuffsTest, EachHasItsWords) {
    const PlayerBuffTexts& texts = player<PlayerBuffTexts>();
    EXPECT_EQ(texts.GetTalentBuffDesc(103), "playerbuff.tips.desc.103");
    EXPECT_EQ(texts.GetTalentStepFullDesc(102), "playerbuff.tips.desc.102");
    EXPECT_EQ(texts.GetTalentBuffDesc(105), "UnSupport Type : 105");
    EXPECT_EQ(texts.GetTalentStepFullTitle(105), "");
}

}  // namespace
}  // namespace game
