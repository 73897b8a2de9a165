#include "steps/step_chests.h"

#include "battles/tables.h"
#include "player/currency_type.h"
#include "proto/levelmap_config.pb.h"
#include "proto/steps_config.pb.h"
#include "storage/config_access.h"
#include "storage/config_tables.h"
#include "talents/talent_models.h"
#include "tests/scripted_dice.h"
#include "tests/steps/steps_fixture.h"

namespace game {
namespace {

class StepChestsTest : public StepsFixture {
  protected:
    void SetUp() override {
        tables.Write(
            "PBConvertFieldConfig",
            "ConvertFieldID,ConvertFieldNeedHealthValue,ConvertFieldNeedSteps,ConvertNum,ConvertIDs\n"
            "1,30,1000,1,1|2|3\n2,90,3000,3,1|2|4\n");
        tables.Write(
            "PBConvertConfig",
            "ConvertID,ConvertNeedPlayerLevel,ConvertWeight,ConvertToCurrencyID,ConvertToCurrencyNumMin,"
            "ConvertToCurrencyNumMax\n1,1,0,4,10,20\n2,1,5,1,1,2\n3,1,5,3,5,6\n4,50,5,3,5,6\n");
        StepsFixture::SetUp();
    }
    StepChests& chests() { return player<StepChests>(); }
};

TEST_F(StepChestsTest, OpenWithTheirLastStep) {
    for (const auto& [steps, phase] : {std::pair(999, -1), {1000, 1}}) {
        AddDay("2021-03-05", steps);
        EXPECT_EQ(chests().TowerRewardActive(DateTime::Now()), phase) << steps;
    }
}

TEST_F(StepChestsTest, TalentsFillThem) {
    tables.Write("PBTechnologyConfig",
                 "TechnologyID,TechnologyTypeID,TechnologyParameterA,TechnologyParameterB\n"
                 "5,5,1|2,5|50\n6,6,1|2,0.5|3\n");
    for (const int32_t talent : {5, 6}) model().techs.push_back(std::make_shared<TechModel>(talent, 2));
    Keep();
    const ScriptedDice dice(device, {10});
    EXPECT_DOUBLE_EQ(chests().GetRewardCurrencyCountOfStepPhase(1), (10 + 5) * 1.5);
}

TEST_F(StepChestsTest, OpenInTheirOrder) {
    AddDay("2021-03-05", 3500);
    EXPECT_EQ(chests().TowerRewardActive(DateTime::Now()), 1);
    chests().CollectStepActivityReward("2021-03-05", 1);
    EXPECT_EQ(chests().TowerRewardActive(DateTime::Now()), 2);
    chests().CollectStepActivityReward("2021-03-05", 2);
    EXPECT_EQ(chests().TowerRewardActive(DateTime::Now()), -1);
    SignIn();
    EXPECT_EQ(chests().TowerRewardActive(DateTime::Now()), -1) << "also after a new start";
    EXPECT_EQ(StepChests::HistoryRewardActive(AddDay("2021-02-27", 3500)), 1);
    EXPECT_EQ(StepChests::HistoryRewardActive(AddDay("2021-02-26", 3500)), -1) << "a week is over";
}

TEST_F(StepChestsTest, TheTowerTurnsItsPagesAtTheirLimits) {
    for (const auto& [steps, page] : {std::pair(10999, 0), {11000, 1}, {15999, 1}, {16000, 2}})
        EXPECT_EQ(StepChests::GetTowerStepPageIndex(AddDay("2021-03-05", steps)), page) << steps;
}

TEST_F(StepChestsTest, TheBarOfADayIsFullAtTheLastChestOfItsPage) {
    tables.Write("PBConvertFieldConfig",
                 "ConvertFieldID,ConvertFieldNeedSteps\n1,1000\n2,3000\n3,4000\n4,5000\n5,6500\n6,8000\n"
                 "7,10000\n8,12000\n9,15000\n");
    StepActivity& day = AddDay("2021-03-05", 4500);
    day.Collect(2);
    const auto marks = StepChests::GetPhaseMarks(day);
    ASSERT_EQ(marks.size(), 7u);
    EXPECT_TRUE(marks[2].isReached && !marks[2].isCollected && marks[1].isCollected);
    EXPECT_FALSE(marks[3].isReached);
    EXPECT_FLOAT_EQ(marks[2].place, 3 / 7.0f);
    EXPECT_EQ(marks.back().place, 1);

    const auto later = StepChests::GetPhaseMarks(AddDay("2021-03-04", 12500));
    ASSERT_EQ(later.size(), 2u) << "a good day has a page of its own";
    EXPECT_TRUE(later[0].isReached && !later[1].isReached);
    EXPECT_EQ(later[0].place, 0.5f);
}

TEST_F(StepChestsTest, OneThatWasOpenedStaysOpenInTheHistory) {
    const std::string day = AddDay("2021-03-04", 2900).date;
    chests().CollectStepActivityReward(day, 1);
    EXPECT_TRUE(player<StepDays>().GetHistoryActivityOfDate(day).IsCollected(1));
    SignIn();
    EXPECT_TRUE(player<StepDays>().GetHistoryActivityOfDate(day).IsCollected(1));
    EXPECT_EQ(StepChests::HistoryRewardActive(player<StepDays>().GetOrCreateActivity(day)), -1);
}

TEST_F(StepChestsTest, HealthCountsForAllChests) {
    StepActivity& day = AddDay("2021-03-05", 0);
    day.healthValue = 30;
    day.Collect(1);
    Keep();
    const auto marks = StepChests::GetHealthMarks(day);
    ASSERT_EQ(marks.size(), 2u);
    EXPECT_TRUE(marks[0].isReached && marks[0].isCollected);
    EXPECT_FALSE(marks[1].isReached || marks[1].isCollected);
    EXPECT_EQ(marks[1].needs, 90);
}

TEST_F(StepChestsTest, AChestNeverHoldsTheSameTwice) {
    ScriptedDice dice(device, {0, 3, 12, 1});
    const ShufflesRewardModel chest = chests().GetShufflesRewardModel(2, "2021-03-05", false);
    ASSERT_EQ(chest.rewards.size(), 2u) << "the third asks for a level that he hasn't";
    EXPECT_EQ(chest.rewards[0].id, 4) << "a roll of 0 draws the first, whatever its weight";
    EXPECT_DOUBLE_EQ(chest.rewards[0].count, 12);
    EXPECT_EQ(chest.rewards[1].id, 1);
}

// Stamina that doesn't last for two battles is no reward for thousands of steps.
TEST(StepChestTables, StaminaPaysForTwoBattles) {
    using namespace Torvane::Game;
    battles::UseTables("content/tables");
    int32_t dearest = 0;
    for (const auto& stage : GetAllConfigs<PBStageConfig>())
        dearest = std::max(dearest, stage.stageexpendcurrencynum());
    ASSERT_GT(dearest, 0);
    for (const auto& card : GetAllConfigs<PBConvertConfig>())
        if (card.converttocurrencyid() == CurrencyType::STAMINA)
            EXPECT_GE(card.converttocurrencynummin(), 2 * dearest) << card.convertid();
    ConfigTables::SetReader({});
}

}  // namespace
}  // namespace game
