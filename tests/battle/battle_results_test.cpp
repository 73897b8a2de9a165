/*
 * Settles won and lost battles against two small tables and checks what the player gains: loot,
 * currencies and the award for a first win. Settle has BattleResultAccounts make the record and
 * then keeps the player's data, so a later call in the same test meets whatever the earlier ones
 * left behind. The order of the calls therefore matters: a full bag or a passed stage changes the
 * next record.
 */
#include "battle/modes/battle_results.h"

#include <set>

#include "battle/modes/stage_rewards.h"
#include "gear/gear_controller.h"
#include "levelmap/stage_models.h"
#include "levelmap/stage_progress.h"
#include "player/currency_type.h"
#include "proto/levelmap_config.pb.h"
#include "tests/battle/battle_fixture.h"

namespace game {
namespace {

constexpr int32_t SWORD = 11000003;

class BattleResultsTest : public BattleFixture {
  protected:
    void SetUp() override {
        // Loots 1 and 2 both give the sword and loot 3 has no gear to give, so a win at stage
        // 10102 drops exactly two swords. Stage 10103 drops fragments of pet 3001.
        BeginWith({{"PBStageConfig",
                    "StageID,LootIDs,LootProbabilityValues,FirstDownAwardType,FirstDownAwardID,"
                    "FirstDownAwardNum\n"
                    "10102,1|2|3,10000|10000|10000,1,14,\n10103,4,10000,7,3001,20\n"},
                   {"PBLootConfig",
                    "LootID,LootType,GearIDs,PetIDs,PetNum\n1,1,11000003,,\n2,1,11000003,,\n3,1,,,\n"
                    "4,2,,3001,5|6\n"}});
    }
    std::unique_ptr<BattleFinishCommand> Settle(BattleType type, bool isVictory = true,
                                                int32_t stage = 10102) {
        auto record = player<BattleResults>().BattleResultAccounts(stage, isVictory, type);
        Keep();  // as the battle does
        return record;
    }
};

TEST_F(BattleResultsTest, SellWhatFindsNoRoom) {
    // One place stays free, so of the two swords that drop one is kept and the other sold.
    while (player<GearController>().LeftGearPackageCapacity() > 1)
        player<GearController>().ObtainGearModel(SWORD);
    const CustomDouble coins = Has(CurrencyType::COIN);
    const auto record = Settle(BattleType::Swap);
    EXPECT_EQ(record->m_gears, (std::vector{SWORD})) << "nothing comes of an empty list";
    EXPECT_EQ(record->m_sellGears, (std::vector{SWORD}));
    EXPECT_GT(record->m_sellCurrencys[CurrencyType::COIN], 0);
    const CustomDouble price = record->m_sellCurrencys[CurrencyType::COIN];
    EXPECT_EQ(Has(CurrencyType::COIN), coins + price);
    // The bag is full by now, so both swords are sold and bring twice the price.
    EXPECT_EQ(Settle(BattleType::Swap)->m_sellCurrencys[CurrencyType::COIN], price + price);
}

TEST_F(BattleResultsTest, ALostTournamentBattlePaysLess) {
    for (const auto& [isVictory, glory, gems] : {std::tuple(true, 15, 20), {false, 3, 10}}) {
        const auto record = Settle(BattleType::PVP, isVictory);
        EXPECT_EQ(record->m_currencys[CurrencyType::GLORY], glory);
        EXPECT_EQ(record->m_currencys[CurrencyType::GEM], gems);
    }
}

TEST_F(BattleResultsTest, GiveTheFirstAwardOnce) {
    BattleModel::SetCurrent(nullptr);
    EXPECT_THAT(Settle(BattleType::PVE, false)->m_heros, testing::IsEmpty());
    EXPECT_FALSE(player<HeroController>().IsOwnHero(14));
    EXPECT_THAT(Settle(BattleType::PVE)->m_heros, testing::ElementsAre(14));
    EXPECT_TRUE(player<HeroController>().IsOwnHero(14));
    // Once the stage counts as passed, the next win brings no hero.
    player<StageProgress>().SetPassStage(10102, 1, {5, 0, 0});
    EXPECT_THAT(Settle(BattleType::PVE)->m_heros, testing::IsEmpty());
    EXPECT_EQ(player<StageProgress>().GetStageModel(10102)->starIds, (std::array{5, 0, 0}))
        << "no star is ever lost";
    EXPECT_EQ(Settle(BattleType::PVE)->m_starIDs, (std::array{5, 0, 0})) << "and he sees all that he has";
    // The range 5|6 leaves out its end, so the loot is exactly 5 and the award adds 20.
    EXPECT_EQ(Settle(BattleType::PVE, true, 10103)->m_petFragments[3001], 5 + 20) << "loot and award";
}

TEST_F(BattleResultsTest, FragmentsComeInEachNumberOfTheirRange) {
    tables.Write("PBLootConfig", "LootID,LootType,PetIDs,PetNum\n4,2,3001,5|8\n");
    std::set<double> counts;
    // With three possible counts, 200 draws make it practically impossible to miss one. An 8 would
    // show that the end of the range is drawn, too.
    for (int loot = 0; loot < 200; ++loot)
        counts.insert(double(StageRewards::GetPVEBattleResult_PetFragment({4})[3001]));
    EXPECT_THAT(counts, testing::ElementsAre(5, 6, 7));
}

}  // namespace
}  // namespace game
