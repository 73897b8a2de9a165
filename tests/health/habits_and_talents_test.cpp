// Habits pay for talents: these tests live with both.
#include "assets/asset_bundle_manager.h"
#include "health/daily_health_controller.h"
#include "player/currency_type.h"
#include "player/wallet.h"
#include "proto/talents_config.pb.h"
#include "storage/column.h"
#include "talents/talent_effects.h"
#include "talents/talent_models.h"
#include "talents/talents.h"
#include "tests/player/player_fixture.h"
#include "tests/run_and_kill.h"

namespace game {
namespace {

class HabitsAndTalentsTest : public PlayerFixture {
  protected:
    ~HabitsAndTalentsTest() override { AssetBundleManager::Reset(); }

    const CurrencyQuantity& Scrolls(int32_t currency) { return model().currencyProperty[currency]; }
    int32_t CountLevels() {
        int32_t levels = 0;
        for (const auto& talent : model().techs) levels += talent->level;
        return levels;
    }
    // What all that he has learned has cost, by currency.
    CurrencyPriceModel::Amounts SumPrices() {
        CurrencyPriceModel::Amounts sums;
        for (const auto& talent : model().techs)
            for (int32_t level = 0; level < talent->level; ++level)
                sums[talent->config()->ordinaryorsenior() == 2 ? CurrencyType::SENIOR_TECH
                                                               : CurrencyType::ORDINARY_TECH] +=
                    Column(talent->config()->upgradecurrencynum()).Get(level);
        return sums;
    }
    int32_t OpenGroup(int32_t tier) {
        const auto* group = model().currentTechGroup.Find(tier);
        return group ? (*group)->id : 0;
    }
};

// ------------------------------------------------------------------------------------- the game's own tables

// Somebody who keeps half of his habits, with the chests that his steps open.
class HalfYearTest : public HabitsAndTalentsTest {
  protected:
    HalfYearTest() {
        device.facts.builtInFolder = CONTENT_FOLDER;
        AssetBundleManager::Reset();
        ConfigTables::SetReader({});
        SignIn();
    }

    static int32_t LevelOn(int day) {
        constexpr std::pair<int, int32_t> LEVELS[] = {{0, 1},   {1, 5},   {3, 8},   {7, 10},
                                                      {20, 14}, {45, 18}, {65, 20}, {180, 32}};
        int32_t level = 1;
        for (const auto& [from, reached] : LEVELS)
            if (day >= from) level = reached;
        return level;
    }
    void LiveOneDay(int day) {
        model().SetLevel(LevelOn(day));
        MessageCenter::SendMessage(TypableMessage(MessageType::Model_User_LevelUp));
        std::set<int32_t> kept;
        for (const auto& habit : model().dailyHealthQuestList)
            if (device.GetDice().Int(0, 2) == 0) kept.insert(habit->configId);
        for (int hour = 0; hour < 24; ++hour) {
            device.Advance(3599);
            Play(1);
            for (const auto& habit : UserModel::List<DailyHealthModel>(model().dailyHealthQuestList))
                if (kept.contains(habit->configId) && habit->IsFinishState())
                    player<DailyHealthController>().CollectNormalAward(*habit, habit->today.historyTires);
        }
        if (LevelOn(day) >= 10)
            player<Wallet>().EarnCurrency(CurrencyType::ORDINARY_TECH, day % 2 == 0 ? 2 : 3, true);
    }
    void Learn() {
        while (player<Talents>().CheckTalentUpgrableState())
            for (const int32_t tier : {Talents::ORDINARY, Talents::SENIOR})
                if (const auto* group = model().currentTechGroup.Find(tier))
                    for (const auto& talent : TechGroupModel(**group).GetTeches(model()))
                        player<Talents>().UpgradeTechModel(talent->id);
    }
};

TEST_F(HalfYearTest, TalentsGrowAsPlanned) {
    int32_t afterAWeek = 0;
    for (int day = 0; day < 182; ++day) {
        LiveOneDay(day);
        if (LevelOn(day) >= 8) Learn();
        if (day == 9) afterAWeek = CountLevels();
        if (day % 9 == 0) SignIn();
    }
    EXPECT_GE(afterAWeek, 5) << "a level a day in the first week";
    EXPECT_LE(afterAWeek, 12);
    EXPECT_GE(OpenGroup(Talents::ORDINARY), 109) << "nearly through";
    EXPECT_GE(OpenGroup(Talents::SENIOR), 502);
    EXPECT_LE(OpenGroup(Talents::SENIOR), 505) << "another year lies ahead";
    EXPECT_GT(player<TalentEffects>().GetRewardEnergyLimitByTech(), 20'000);
    EXPECT_EQ(player<TalentEffects>().GetHeroDeltaLevelByTech(), 2);
    for (const auto& [currency, spent] : SumPrices()) EXPECT_EQ(Scrolls(currency).Spent, spent) << currency;
}

// ---------------------------------------------------------------------------------------------- sudden end

TEST_F(HabitsAndTalentsTest, KilledAtAnyMomentPriceAndLevelAreThereTogether) {
    constexpr int LEVELS = 2000;
    std::string ones = "1";
    for (int i = 1; i < LEVELS; ++i) ones += "|1";
    tables.Write("PBTechnologyConfig",
                 "TechnologyID,OrdinaryOrSenior,TechnologyGroupID,TechnologyMaxLevel,UpgradeCurrencyNum\n"
                 "10101,1,101," +
                     std::to_string(LEVELS) + "," + ones + "\n");
    tables.Write("PBTechnologyGroupConfig",
                 "TechnologyGroupID,OrdinaryOrSenior,TechnologyIDs\n101,1,10101\n");
    tables.Write("PBHealthAwardConfig",
                 "HealthAwardID,TriesLimit,HealthAwardType,HealthAwardCurrencyID,CommonAwardValue\n101," +
                     std::to_string(LEVELS) + ",1,16,1\n");
    for (int round = 0; round < 8; ++round) {
        SignOut();
        DBController::DisposeUserConnection();
        RunAndKill(device.GetDice(), [&](int n) {
            if (n == 0) SignIn();
            const DailyHealthModel& habit = *model().dailyHealthQuestList.front();
            player<DailyHealthController>().CollectNormalAward(habit, habit.today.historyTires);
            player<Talents>().UpgradeTechModel(10101);
        });
        SignIn();
        const HealthDay& today = model().dailyHealthQuestList.front()->today;
        const auto collected = std::ranges::count_if(
            today.rewards, [](const HealthReward& reward) { return reward.collectCompelte; });
        EXPECT_EQ(Scrolls(CurrencyType::ORDINARY_TECH).Earned, double(today.historyTires));
        EXPECT_EQ(collected, today.historyTires);
        EXPECT_EQ(Scrolls(CurrencyType::ORDINARY_TECH).Spent, double(CountLevels()));
    }
    EXPECT_GT(CountLevels(), 0) << "hardly anything was written";
}

}  // namespace
}  // namespace game
