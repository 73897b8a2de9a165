#include "battle/modes/pve_battle_model.h"
#include "battle/modes/stage_rewards.h"
#include "pets/pet_controller.h"
#include "player/currency_type.h"
#include "proto/levelmap_config.pb.h"
#include "tests/battle/battle_fixture.h"

namespace game {
namespace {

// A stage of three waves.
class StageBattle : public BattleFixture {
  protected:
    void SetUp() override {
        BeginWith(
            {{"PBStageConfig",
              "StageID,StageExpendCurrencyNum,BattleTimeLimit,StageStarQuestIDs,MonsterRound,"
              "MonsterPackageIDs,LootIDs,LootProbabilityValues,CurrencyIDs,CurrencyProbabilityValues,"
              "CurrencyValueMINs,CurrencyValueMAXs,FirstDownAwardType,FirstDownAwardID,FirstDownAwardNum,"
              "Team2MonsterRound,Team2MonsterPackageIDs\n"
              "10102,6,5,1|2|3,3,1|2|1,,,4,10000,100,100,2,1,50,,\n"
              "10107,6,5,4,1,1,,,,,,,,,,,\n"
              "10109,6,5,4,1,1,,,,,,,,,,1,2\n"},
             {"PBStageStarQuestConfig",
              "StageStarQuestID,StageStarQuestType,StarQuestParameterA,StarQuestParameterB\n"
              "1,1,10102,0\n2,2,10102,1\n3,6,10102,3\n4,3,10107,4\n"},
             {"PBMonsterPackageConfig",
              "MonsterPackageID,MonsterIDs,MonsterPosition,MonsterLevel\n1,41,2,1\n2,41|5,1|2,1\n"}});
    }
};

TEST_F(StageBattle, IsFoughtWonAndKept) {
    const CustomDouble coins = Has(CurrencyType::COIN);
    const CustomDouble gems = Has(CurrencyType::GEM);
    player<BattleEntry>().EnterBattleLevel(10102);
    SilentField field(engine, Controller());
    field.Begin();

    // A call comes in the middle of a step; he goes on from the pause box.
    ASSERT_TRUE(field.PlayUntil([&] { return field.waves == 2; }));
    const auto isActing = [&, before = field.seen.size()] {
        return field.seen.size() > before && !BattleModel::Current()->isPause;
    };
    ASSERT_TRUE(field.PlayUntil(isActing));
    MessageCenter::SendMessage(
        TypableMessage(MessageType::Battle_PauseStatus_Changed).Add("pauseStatus", true));
    const size_t seen = field.seen.size();
    for (int frame = 0; frame < 100; ++frame) engine.Frame(1);
    EXPECT_EQ(field.seen.size(), seen) << "nothing happens while he is away";
    MessageCenter::SendMessage(
        TypableMessage(MessageType::Battle_PauseStatus_Changed).Add("pauseStatus", false));
    ASSERT_FALSE(dialogs.notices.empty());
    dialogs.notices.back().action();
    EXPECT_GT(field.seen.size(), seen);

    ASSERT_TRUE(field.PlayToTheEnd());
    EXPECT_EQ(field.waves, 3);
    EXPECT_GT(field.choices, 0) << "he has chosen targets";
    EXPECT_TRUE(field.result->m_isVictory && field.result->isFirstPassed);
    EXPECT_EQ(field.result->m_starIDs, (std::array{1, 0, 3})) << "each wave begins another round";
    EXPECT_EQ(Has(CurrencyType::COIN), coins + 100);
    EXPECT_EQ(Has(CurrencyType::GEM), gems + 50);

    // The phone dies before anybody has seen the result.
    SignIn();
    EXPECT_EQ(Has(CurrencyType::COIN), coins + 100);
    EXPECT_EQ(Has(CurrencyType::GEM), gems + 50);
}

TEST_F(StageBattle, EarnsItsStarsUpToTheVeryRound) {
    const auto isEarned = [this](int32_t stage, int32_t rounds, size_t place) {
        PVEBattleModel battle(stage);
        battle.circleIndex = rounds - 1;
        return StageRewards::GetPVEBattleStarIDList(battle, model(), true)[place] > 0;
    };
    EXPECT_TRUE(isEarned(10102, 1, 1));
    EXPECT_FALSE(isEarned(10102, 2, 1)) << "at most one round";
    EXPECT_FALSE(isEarned(10107, 3, 0)) << "at least four rounds";
    EXPECT_TRUE(isEarned(10107, 4, 0));
}

TEST_F(StageBattle, GoesOnWithTheSecondTeamInANewRound) {
    model().heroFormation2 = model().heroFormation;
    Keep();
    PVEBattleModel battle(10109);
    battle.InitUserFormationHandle();
    battle.InitEnemyFormationHandle();
    battle.EnemyFormationAllDieHandle();
    EXPECT_FALSE(battle.isFinish);
    EXPECT_EQ(battle.circleIndex, 1);
    ASSERT_EQ(battle.InitialEnemyFormation.size(), 2u);
    EXPECT_EQ(battle.InitialEnemyFormation[1]->GetLevel(), 1) << "who has no level of his own";
    battle.EnemyFormationAllDieHandle();
    EXPECT_TRUE(battle.isFinish);
    EXPECT_EQ(battle.GetSurviveCount(), 3 + 3);
}

TEST_F(StageBattle, IsEasierWithAPetThatTroublesMonsters) {
    const auto getDodge = [] {
        PVEBattleModel battle(10102);
        battle.InitEnemyFormationHandle();
        return battle.InitialEnemyFormation[0]->GetAtrribteTableValue(AttribteTableType::DodgeRating, false);
    };
    const double alone = getDodge();
    player<PetController>().ObtainFragment(3005, 1000, false);
    EXPECT_LT(getDodge(), alone);
}

TEST_F(StageBattle, EndsWhereItsThirtiethRoundWouldBegin) {
    for (const int32_t round : {29, 30}) {
        player<BattleEntry>().EnterBattleLevel(10102);
        SilentField field(engine, Controller());
        BattleModel::Current()->circleIndex = round - 1;
        field.Begin();
        EXPECT_EQ(BattleModel::Current()->isFinish, round == 30);
    }
}

TEST_F(StageBattle, RemembersItsSpeed) {
    PVEBattleModel(10102).ChangeSpeedValue(SpeedFlag::Double);
    EXPECT_EQ(PVEBattleModel(10102).speedValue, SpeedFlag::Double);
}

// Nobody is asked to praise the game when he has just lost.
TEST_F(StageBattle, IsFollowedByAQuestionWhenItWasWon) {
    for (const bool isVictory : {false, true}) {
        player<BattleEntry>().QuitBattleLevel_PVE(10207, isVictory);
        EXPECT_EQ(model().flagModel.isRate, isVictory);
    }
}

TEST_F(StageBattle, IsLostByWhoeverGivesUp) {
    const CustomDouble coins = Has(CurrencyType::COIN);
    player<BattleEntry>().EnterBattleLevel(10102);
    SilentField field(engine, Controller());
    field.Begin();
    Controller().PauseBattle();  // he is asked whether he means it
    Controller().ResumeBattle();
    Controller().SendFailedMessage();
    ASSERT_TRUE(field.result);
    EXPECT_FALSE(field.result->m_isVictory);
    EXPECT_EQ(field.result->m_starsCount, 0);
    EXPECT_EQ(Has(CurrencyType::COIN), coins);

    const size_t seen = field.seen.size();
    for (int frame = 0; frame < 100; ++frame) engine.Frame(1);
    EXPECT_EQ(field.seen.size(), seen) << "it is over";
}

// Leaving the app between two waves interrupts nothing, and the next pause works again.
TEST_F(StageBattle, ForgetsAPauseThatInterruptedNothing) {
    player<BattleEntry>().EnterBattleLevel(10102);
    SilentField field(engine, Controller());
    const auto leave = [](bool isAway) {
        MessageCenter::SendMessage(
            TypableMessage(MessageType::Battle_PauseStatus_Changed).Add("pauseStatus", isAway));
    };
    leave(true);
    leave(false);
    EXPECT_TRUE(dialogs.notices.empty());
    field.Begin();
    leave(true);
    EXPECT_TRUE(BattleModel::Current()->isPause);
    leave(false);
    ASSERT_EQ(dialogs.notices.size(), 1u);
    dialogs.notices.back().action();
    EXPECT_FALSE(BattleModel::Current()->isPause);
}

TEST_F(StageBattle, BringsANewHero) {
    player<BattleEntry>().EnterBattleLevel(10107);
    const HeroModel* hero = player<HeroController>().GetHeroModelByConfigID(12);
    ASSERT_TRUE(hero);
    EXPECT_EQ((*model().heroFormation)[3], hero->id);
    EXPECT_EQ(BattleModel::Current()->UserFormations().size(), 4u) << "he fights with the others at once";

    player<BattleEntry>().EnterBattleLevel(10108);
    EXPECT_EQ(BattleModel::Current()->StageID(), 10107) << "there is no such stage";
}

}  // namespace
}  // namespace game
