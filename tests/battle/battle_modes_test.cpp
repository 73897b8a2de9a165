#include "app/audio_manager.h"
#include "battle/battle_entry.h"
#include "battle/engine/buff_model.h"
#include "battle/modes/dark_rush_battle_model.h"
#include "battle/modes/pvp_battle_model.h"
#include "battle/modes/splash_battle_model.h"
#include "battle/modes/test_battle_model.h"
#include "battle/team/teams.h"
#include "pets/pet_model.h"
#include "player/currency_type.h"
#include "proto/darkrush_config.pb.h"
#include "proto/heroes_config.pb.h"
#include "proto/levelmap_config.pb.h"
#include "proto/messages.pb.h"
#include "storage/config_access.h"
#include "tests/battle/battle_fixture.h"

namespace game {
namespace {

class BattleModes : public BattleFixture {
  protected:
    void SetUp() override {
        BeginWith(
            {{"PBMonsterPackageConfig",
              "MonsterPackageID,MonsterIDs,MonsterPosition,MonsterLevel\n1,41,2,1\n2,41|5|5|5,1|2|3|4,150\n"},
             {"PBSpecialBattleConfig",
              "CombatTeamID,CombatUnitIDs,CombatUnitLevels,CombatUnitPositions\n1,13|11,60|60,2|5\n"
              "2,41|5,22|22,5|1\n"},
             {"PBBlackStageConfig",
              "BlackStageID,MonsterPackageMember,MonsterPackageID1,MonsterPackageID2,LootCurrencyID,"
              "LootCurrencyBaseNum,LootParameter,LootCurrencyProbability,LootCurrencyNumMIN,"
              "LootCurrencyNumMAX\n"
              "1,2|3,1|1,1|1|2,4,100,2,10000,5,5\n"}});
    }
};

TEST_F(BattleModes, WhoeverLeavesHearsTheMusicOfTheRoadAgain) {
    AudioManager::Init();
    AudioManager::ExchangeBGM(AudioType::EpicBattleBackgroud, true);
    player<BattleEntry>().QuitBattleLevel_PVE(10101, false);
    EXPECT_EQ(AudioManager::GetNextBGM(), AudioType::RestInTheForst);
}

TEST_F(BattleModes, TournamentPaysOnceItsResultIsTaken) {
    model().tournamentHeroFormation = model().heroFormation;
    TournamentPlayerModel self, enemy;
    self.score = 1000;
    Keep();
    enemy.heroFormation[1] = std::make_shared<HeroModel>(*GetConfig<Torvane::Game::PBHeroConfig>(14));
    const CustomDouble gems = Has(CurrencyType::GEM);
    server.Refuse(1);
    player<BattleEntry>().EnterBattleLevel(self, enemy);
    SilentField field(engine, Controller());
    field.Begin();
    ASSERT_TRUE(field.PlayUntil(
        [&] { return !field.seen.empty() && field.seen.back() == CommandID::ReconnectResult; }));
    EXPECT_EQ(field.choices, 0) << "everybody fights on his own";
    EXPECT_EQ(Has(CurrencyType::GEM), gems);

    const auto reply = std::make_shared<marchlit::protobuf::APIResponseData>();
    reply->mutable_tournamentsubmitresult()->mutable_self()->set_score(1012);
    reply->mutable_tournamentsubmitresult()->mutable_opponent();
    server.Allow();
    server.answer.data = reply;
    const std::string sent = server.bodies.back();
    for (int tap = 0; tap < 2; ++tap) {
        dynamic_cast<PVPBattleModel&>(*BattleModel::Current()).ShowReconnectAlert(true);
        dialogs.notices.back().action();
    }
    EXPECT_EQ(std::ranges::count(server.calls, "tournament/submitResult"), 2);
    marchlit::protobuf::TournamentSubmitResultRequest first, again;
    ASSERT_TRUE(first.ParseFromString(sent) && again.ParseFromString(server.bodies.back()));
    EXPECT_EQ(first.result(), "won");
    EXPECT_EQ(again.result(), "won");
    EXPECT_EQ(field.result->m_tournamentPoint, 12);
    EXPECT_EQ(Has(CurrencyType::GEM), gems + 20);
    EXPECT_EQ(Has(CurrencyType::GLORY), 15);
}

TEST_F(BattleModes, TournamentRemembersThePowerOfTheBestTeam) {
    auto& teams = player<Teams>();
    const CustomDouble best = teams.GetCurrentTeamAuthPower();
    (*model().heroFormation)[0].clear();
    Keep();
    EXPECT_LT(teams.GetCurrentTeamPower(), best);
    EXPECT_EQ(teams.GetCurrentTeamAuthPower(), best);
}

TEST_F(BattleModes, TournamentPetsActOnBothSides) {
    model().tournamentHeroFormation = model().heroFormation;
    Keep();
    const auto getAttack = [](int32_t ownPet, int32_t rivalsPet) {
        TournamentPlayerModel self, enemy;
        self.petFormations[0] = std::make_shared<PetModel>(ownPet);
        enemy.petFormations[1] = std::make_shared<PetModel>(rivalsPet);
        PVPBattleModel battle(self, enemy);
        battle.InitUserFormationHandle();
        return battle.InitialUserFormation[0]->GetAtrribteTableValue(AttribteTableType::PhysicAttackValue,
                                                                     false);
    };
    constexpr int32_t HELPS_FRIENDS = 3001, WEAKENS_RIVALS = 3008, WEAKENS_MONSTERS = 3005;
    const double alone = getAttack(WEAKENS_MONSTERS, WEAKENS_MONSTERS);
    EXPECT_EQ(getAttack(WEAKENS_RIVALS, HELPS_FRIENDS), alone);
    EXPECT_GT(getAttack(HELPS_FRIENDS, WEAKENS_MONSTERS), alone);
    EXPECT_LT(getAttack(WEAKENS_MONSTERS, WEAKENS_RIVALS), alone);
}

TEST_F(BattleModes, DarkRushHasItsPowerForSomeOnly) {
    constexpr int32_t FIRST_HERO = 13, HIS_TYPE = 1, MORE_HEALTH = 9800401, SECOND_MONSTER = 5;
    Torvane::Game::PBBlackBuffConfig power;
    power.add_blackbuffparametera()->set_value(HIS_TYPE);
    power.add_blackbuffparameterb()->set_value(MORE_HEALTH);
    power.add_blackbuffparameterc()->set_value(MORE_HEALTH);
    power.add_blackbuffparameterd()->set_value(SECOND_MONSTER);
    const auto& team = *model().heroFormation;
    DarkRushBattleModel battle(
        {*GetConfig<Torvane::Game::PBBlackStageConfig>(1), &power, {team, team}, 0, 0, nullptr});
    battle.enemyRound = 4;
    battle.InitEnemyFormationHandle();
    battle.UserFormationAllDieHandle();
    EXPECT_EQ(battle.circleIndex, 1) << "another team, another round";
    EXPECT_EQ(battle.InitialEnemyFormation.size(), 4u);
    for (const auto* side : {&battle.InitialUserFormation, &battle.InitialEnemyFormation})
        for (const BaseActorModel* actor : *side) {
            const int32_t id = actor->GetConfigID();
            EXPECT_EQ(actor->GetBuffModels().size(), id == FIRST_HERO || id == SECOND_MONSTER ? 1u : 0u)
                << id;
            EXPECT_EQ(actor->GetHealthShare(), 1) << "the new health is full";
        }
}

TEST_F(BattleModes, DarkRushGoesOnUntilAllTeamsHaveFallen) {
    const auto& stage = *GetConfig<Torvane::Game::PBBlackStageConfig>(1);
    const auto& team = *model().heroFormation;
    const CustomDouble coins = Has(CurrencyType::COIN);
    int32_t reached = -1;
    const auto finish = [&](int32_t waves) { reached = waves; };
    EXPECT_FALSE(player<BattleEntry>().EnterDarkRushLevel(
        {stage, nullptr, {Teams::AllocDefaultHeroFormation()}, 0, 0, finish}));
    ASSERT_TRUE(player<BattleEntry>().EnterDarkRushLevel(
        {stage, nullptr, {team, Teams::AllocDefaultHeroFormation(), team}, 6, 0, finish}));
    SilentField field(engine, Controller());
    field.Begin();
    ASSERT_TRUE(field.PlayToTheEnd());
    EXPECT_EQ(reached, 4) << "nobody stands the last wave";
    EXPECT_EQ(field.waves, 1 + 4 + 1) << "the second team met it, too";
    EXPECT_EQ(Has(CurrencyType::COIN), coins + 100 + 3 * 5) << "for the best waves so far";
    EXPECT_TRUE(field.result->m_isVictory);
    EXPECT_EQ(field.result->historyRecord, 6);
}

TEST_F(BattleModes, OpeningAndTestBattlesBringNothing) {
    const std::shared_ptr<BattleModel> battles[] = {std::make_shared<SplashBattleModel>(0),
                                                    std::make_shared<TestBattleModel>(0)};
    const CustomDouble gems = Has(CurrencyType::GEM);
    for (const auto& battle : battles) {
        Controller().Start(battle);
        EXPECT_GE(battle->UserFormations().size(), 2u);
        EXPECT_GE(battle->EnemyFormations().size(), 2u);
        SilentField field(engine, Controller());
        field.Begin();
        EXPECT_TRUE(field.PlayToTheEnd());
    }
    EXPECT_EQ(Has(CurrencyType::GEM), gems);
}

}  // namespace
}  // namespace game
