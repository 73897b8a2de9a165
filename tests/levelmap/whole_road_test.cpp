// A new player fights his way through the first two lands, on a server of his own: with a night in between, a
// new phone, and a phone that dies at the worst moments.
#include "battle/battle_entry.h"
#include "battles/road_player.h"
#include "battles/tables.h"
#include "levelmap/land_coins.h"
#include "levelmap/stage_battles.h"
#include "levelmap/stage_models.h"
#include "levelmap/stage_progress.h"
#include "levelmap/star_rewards.h"
#include "player/currency_type.h"
#include "player/feature_gates.h"
#include "player/wallet.h"
#include "proto/levelmap_config.pb.h"
#include "proto/player_config.pb.h"
#include "proto/server_records.pb.h"
#include "proto/user_record.pb.h"
#include "storage/column.h"
#include "storage/config_access.h"
#include "tests/player/own_server.h"
#include "tests/run_and_kill.h"
#include "tutorial/guide_conditions.h"

namespace game {
namespace {

using Torvane::Game::PBPlayerLevelConfig;
using Torvane::Game::PBStageConfig;

class WholeRoadTest : public PlayerWithServer {
  protected:
    WholeRoadTest() {
        battles::UseTables("content/tables");
        SignIn();
    }

    // Fights on until this stage is won; whoever loses walks for another day.
    void PlayTo(int32_t stageId) {
        for (int day = 0; !player<StageProgress>().IsStagePassed(stageId); ++day) {
            ASSERT_LT(day, 60) << "he doesn't get beyond " << road.GetNextStage();
            while (!player<StageProgress>().IsStagePassed(stageId) && road.Fight(road.GetNextStage()))
                road.ImproveTeam();
            if (player<StageProgress>().IsStagePassed(stageId)) break;
            road.Walk(8000);
            road.ImproveTeam();
            Play(86400);
        }
    }
    static double Has(int32_t currency) { return player<Wallet>().GetCurrencyCount(currency); }

    battles::RoadPlayer road;
};

TEST_F(WholeRoadTest, LeadsANewPlayerThroughTheFirstLands) {
    const FeatureGates& gates = player<FeatureGates>();
    EXPECT_GE(road.CountVictoriesInHundred(10101), 99) << "with one hero of level 1";
    PlayTo(10101);
    EXPECT_EQ(model().UserLevel(), 1);
    PlayTo(10102);
    EXPECT_EQ(model().UserLevel(), 2);
    PlayTo(10103);
    EXPECT_EQ(model().UserLevel(), 3);
    EXPECT_FALSE(gates.IsFunctionOpen_SwapBattle());
    PlayTo(10109);
    EXPECT_EQ(model().OwnedHeros.size(), 3u) << "two have joined him";
    EXPECT_TRUE(gates.IsFunctionOpen_SwapBattle() && gates.IsFunctionOpen_StarReward());

    Play(86400);  // new battles, and stamina for them
    const double coins = Has(CurrencyType::COIN);
    size_t sweeps = 0;
    player<StageBattles>().SweepStage(10104, true, [&](const auto& results) { sweeps = results.size(); });
    EXPECT_GT(sweeps, 1u);
    EXPECT_GT(Has(CurrencyType::COIN), coins);

    PlayTo(10110);
    EXPECT_TRUE(player<LandCoins>().CheckLevelMapCollectFull()) << "the first store begins full";
    player<LandCoins>().CollectAllGroups();
    Play(3 * 3600);
    EXPECT_TRUE(player<LandCoins>().HasSomethingToCollect(101));
    PlayTo(10210);
    player<StarRewards>().ClaimStarReward(101);
    EXPECT_TRUE(player<StarRewards>().IsCollected(101));
    EXPECT_EQ(road.GetNextStage(), 10301);

    // The same on this phone after a restart, and on a new one from the backup.
    const auto tell = [&] { return ConvertToPBUserModel(model()); };
    const auto before = tell();
    const auto sameRoad = [&](const auto& after) {
        EXPECT_EQ(before.passed_stage_size(), after.passed_stage_size());
        for (int i = 0; i < before.passed_stage_size(); ++i)
            EXPECT_EQ(before.passed_stage(i).SerializeAsString(), after.passed_stage(i).SerializeAsString());
        EXPECT_EQ(before.stage_groups_size(), after.stage_groups_size());
        EXPECT_EQ(before.difficulty_models(0).SerializeAsString(),
                  after.difficulty_models(0).SerializeAsString());
        EXPECT_EQ(before.flag_model().SerializeAsString(), after.flag_model().SerializeAsString());
    };
    const auto backup = ToProtoGameData(model());
    SignIn();
    sameRoad(tell());
    SignInWith(backup);
    sameRoad(tell());
}

// The lesson about teams names heroes and places: it is only for those who still have the team that it means.
TEST_F(WholeRoadTest, TwoHeroesJoinTheTeamOfTheLessonAboutTeams) {
    const auto isMeant = [] { return player<GuideConditions>().IsDefaultFormation(); };
    EXPECT_FALSE(isMeant());
    for (const int32_t stage : {10104, 10107}) player<BattleEntry>().EnterBattleLevel(stage);
    EXPECT_TRUE(isMeant());
    auto& team = *model().heroFormation;
    std::swap(team[0], team[1]);
    Keep();
    EXPECT_FALSE(isMeant()) << "he has found out by himself";
}

// Whatever a victory brings and costs comes together, wherever the phone dies.
TEST_F(WholeRoadTest, AKillLosesNoAwardAndPaysNoneTwice) {
    PlayTo(10109);
    // What he has spent beyond his battles, and the gems that neither victories nor levels have brought.
    const auto tellTheRest = [this] {
        double stamina = model().currencyProperty[CurrencyType::STAMINA].Spent;
        double gems = model().currencyProperty[CurrencyType::GEM].Earned;
        for (const auto& stage : model().passedStages) {
            const auto* row = GetConfig<PBStageConfig>(stage->stageId);
            stamina -= (row->battletimelimit() - stage->sweepCount) * row->stageexpendcurrencynum();
            if (row->firstdownawardid() == CurrencyType::GEM) gems -= row->firstdownawardnum();
        }
        for (int32_t level = 1; level < model().UserLevel(); ++level)
            gems -= Column(GetConfig<PBPlayerLevelConfig>(level)->leveluprewardscurrencynum()).Get(0);
        return std::pair(stamina, gems);
    };
    const auto before = tellTheRest();
    for (int round = 0; round < 8; ++round) {
        player<Wallet>().EarnCurrency(CurrencyType::STAMINA, 200, true);
        player<Wallet>().EarnCurrency(CurrencyType::ENERGY, 2000, true);
        road.ImproveTeam();
        DBController::DisposeUserConnection();
        RunAndKill(device.GetDice(), [&](int battle) {
            if (battle % 3 < 2)
                (void)road.Fight(road.GetNextStage());
            else
                road.SweepLatestStages();
        });
        SignIn();
        EXPECT_EQ(tellTheRest(), before);
    }
    EXPECT_GT(model().passedStages.size(), 11u);
}

}  // namespace
}  // namespace game
