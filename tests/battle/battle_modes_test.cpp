#include "app/audio_manager.h"
#include "battle/battle_entry.h"
#include "battle/modes/pvp_battle_model.h"
#include "battle/modes/splash_battle_model.h"
#include "battle/modes/test_battle_model.h"
#include "battle/team/teams.h"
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
        {stage, nullptr, {team, Teams::AllocDefaultHeroFormation(), team}, 2, 0, finish}));
    SilentField field(engine, Controller());
    field.Begin();
    ASSERT_TRUE(field.PlayToTheEnd());
    EXPECT_EQ(reached, 4) << "nobody stands the last wave";
    EXPECT_EQ(field.waves, 1 + 4 + 1) << "the second team met it, too";
    EXPECT_EQ(Has(CurrencyType::COIN), coins + 100 + 2 * 5);
    EXPECT_TRUE(field.result->m_isVictory);
    EXPECT_EQ(field.result->historyRecord, 2);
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
