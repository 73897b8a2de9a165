#include "levelmap/stage_battles.h"

#include "battle/modes/battle_model.h"
#include "battles/tables.h"
#include "gear/gear_controller.h"
#include "heroes/hero_model.h"
#include "tests/levelmap/stages_fixture.h"

namespace game {
namespace {

using testing::SizeIs;

class SweepTest : public StagesFixture {
  protected:
    void SetUp() override {
        StagesFixture::SetUp();
        stages().SetPassStage(10101, 1, {});
        EXPECT_EQ(player<StageBattles>().CheckSweep(10101), StageObstacle::SweepsLocked);
        stages().SetPassStage(10109, 1, {});
        stages().SetPassStage(10201, 1, {});
    }
    size_t Sweep(int32_t stageId, bool all) {
        results.clear();
        player<StageBattles>().SweepStage(stageId, all, [this](const auto& won) { results = won; });
        return results.size();
    }
    StageBattles::Results results;
};

TEST_F(SweepTest, PaysStaminaAndTheDaysBattlesForEachVictory) {
    int victories = 0;
    MessageCenter::AddListener(MessageType::Battle_PVE_ResultWin, MessageEvent([&](Message& message) {
                                   ++victories;
                                   EXPECT_EQ(message.Get<int32_t>("StageID"), 10101);
                                   EXPECT_EQ(message.Get<int32_t>("Star"), 3);
                                   EXPECT_EQ(message.Get<PVEResultViewModel>("ViewModel").stageId, 10101);
                               }));
    EXPECT_EQ(Sweep(10101, false), 1u);
    EXPECT_EQ(Has(CurrencyType::STAMINA), 39);
    EXPECT_EQ(Sweep(10101, true), 4u) << "as many as the day has left";
    EXPECT_EQ(victories, 5);
    SignIn();
    EXPECT_EQ(Has(CurrencyType::COIN), 500);
    EXPECT_EQ(Has(CurrencyType::STAMINA), 15);
    EXPECT_EQ(model().GetUserExp(), 50);
    EXPECT_EQ(player<StageBattles>().CheckSweep(10101), StageObstacle::NoBattleLeft);
}

TEST_F(SweepTest, StopsWhereTheStaminaEnds) {
    player<Wallet>().SpendCurrency(CurrencyType::STAMINA, 30, true);
    EXPECT_EQ(Sweep(10101, true), 2u);
    const size_t calls = server.calls.size();
    EXPECT_EQ(Sweep(10101, true), 0u);
    EXPECT_EQ(server.calls.size(), calls) << "nothing is asked for that he can't pay";
    EXPECT_EQ(Sweep(10201, true), 3u) << "this one costs nothing";
    EXPECT_EQ(player<StageBattles>().CheckSweep(10102), StageObstacle::NotPassed);
}

TEST_F(SweepTest, ARefusalOrALateAnswerTakesNothingForNothing) {
    server.Refuse();
    EXPECT_EQ(Sweep(10101, true), 0u);
    EXPECT_EQ(Has(CurrencyType::STAMINA), 45);
    server.Allow();
    server.holdsAnswers = true;
    Sweep(10101, true);
    Sweep(10101, true);
    server.Answer();
    EXPECT_EQ(Has(CurrencyType::COIN), 500) << "two taps bring no more than the day allows";
    EXPECT_EQ(Has(CurrencyType::STAMINA), 15);
}

// --- with the game's own tables

class StageStartTest : public PlayerFixture {
  protected:
    void SetUp() override {
        battles::UseTables("content/tables");
        SignIn();
    }
    static StageObstacle Check(int32_t stageId) { return player<StageBattles>().CheckStageStart(stageId); }
};

TEST_F(StageStartTest, TellsTheFirstReasonAgainstIt) {
    EXPECT_EQ(Check(20101), StageObstacle::DifficultyLocked);
    EXPECT_EQ(Check(10102), StageObstacle::StageLocked);
    EXPECT_EQ(Check(5), StageObstacle::StageLocked);
    EXPECT_EQ(Check(10101), StageObstacle::None);

    player<StageProgress>().SetPassStage(10101, 1, {});
    player<StageProgress>().GetStageModel(10101)->sweepCount = 0;
    EXPECT_EQ(Check(10101), StageObstacle::NoBattleLeft);
    model().heroFormation->ClearAll();
    EXPECT_EQ(Check(10102), StageObstacle::NoHero);
    player<Wallet>().SpendCurrency(CurrencyType::STAMINA, 45, true);
    EXPECT_EQ(Check(10102), StageObstacle::NoStamina);

    player<Wallet>().EarnCurrency(CurrencyType::STAMINA, 45, true);
    model().heroFormation->Set(model().OwnedHeros.front()->id, 0);
    model().unlockedMaxDifficulty = 4;
    Keep();
    player<StageProgress>().SetPassStage(40104, 1, {});
    EXPECT_EQ(Check(40105), StageObstacle::NoSecondTeam);
}

TEST_F(StageStartTest, AFullBagAsksBefore) {
    while (player<GearController>().LeftGearPackageCapacity() > 0)
        player<GearController>().ObtainGearModel(11000003);
    Keep();
    const double gems = player<Wallet>().GetCurrencyCount(CurrencyType::GEM);
    dialogs.saysYes = false;  // no larger bag
    EXPECT_EQ(player<StageBattles>().StartStage(10101), StageObstacle::None);
    ASSERT_TRUE(BattleModel::Current());
    EXPECT_EQ(player<Wallet>().GetCurrencyCount(CurrencyType::STAMINA), 45)
        << "only a victory costs something";

    BattleModel::SetCurrent(nullptr);
    dialogs.saysYes = true;
    EXPECT_EQ(player<StageBattles>().StartStage(10101), StageObstacle::None);
    EXPECT_TRUE(BattleModel::Current()) << "the battle follows the purchase";
    EXPECT_GT(player<GearController>().LeftGearPackageCapacity(), 0);
    EXPECT_LT(player<Wallet>().GetCurrencyCount(CurrencyType::GEM), gems);
}

}  // namespace
}  // namespace game
