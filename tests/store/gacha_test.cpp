#include "player/currency_type.h"
#include "player/wallet.h"
#include "store/lottery_controller.h"
#include "tests/player/player_fixture.h"
#include "tests/run_and_kill.h"
#include "tests/scripted_dice.h"

namespace game {
namespace {

using testing::ElementsAre;

class GachaTest : public PlayerFixture {
  protected:
    GachaTest() {
        tables.Write("PBGachaAwardConfig",
                     "GachaAwardID,GachaID,AwardType,AwardID,AwardNum,AwardWeight,Rarity\n"
                     "11,1,1,4,100,10,1\n12,1,1,1,5|10,20,2\n21,2,1,26,1,1,1\n13,1,1,18,1,30,3\n");
        SignIn();
        player<Wallet>().EarnCurrency(CurrencyType::ENERGY_SERUM, 11, true);
    }
    CustomDouble Has(int32_t currency) { return player<Wallet>().GetCurrencyCount(currency); }
};

TEST_F(GachaTest, DrawsByWeightFromItsOwnPool) {
    const CustomDouble gems = Has(CurrencyType::GEM);
    ScriptedDice dice(device, {10, 11, 9});
    player<LotteryController>().CollectGachaRewards(1, 1);
    player<LotteryController>().CollectGachaRewards(1, 1);
    EXPECT_EQ(Has(CurrencyType::COIN), 100) << "the first one also has the roll that equals its weight";
    EXPECT_EQ(Has(CurrencyType::GEM), gems + 9);
    dice.Give({59});
    player<LotteryController>().CollectGachaRewards(1, 1);
    EXPECT_EQ(Has(CurrencyType::SkinVoucher), 1);
    EXPECT_EQ(Has(CurrencyType::ENERGY_SERUM), 8);
    EXPECT_THAT(server.calls,
                ElementsAre("treeOfOrigin/drawBasic", "treeOfOrigin/drawBasic", "treeOfOrigin/drawBasic"));

    player<Wallet>().EarnCurrency(CurrencyType::ENERGY_ESSENCE, 1, true);
    dice.Give({0});
    player<LotteryController>().CollectGachaRewards(2, 1);
    EXPECT_EQ(Has(CurrencyType::THICK_FRUIT), 1);
    EXPECT_EQ(Has(CurrencyType::ENERGY_ESSENCE), 0) << "the other pool has a token of its own";
}

TEST_F(GachaTest, TenAtOnceArePaidOnce) {
    server.holdsAnswers = true;
    player<LotteryController>().CollectGachaRewards(1, 10);
    player<LotteryController>().CollectGachaRewards(1, 10);
    server.Answer();
    EXPECT_EQ(Has(CurrencyType::ENERGY_SERUM), 1);
    ASSERT_EQ(dialogs.pages.size(), 1u);
    EXPECT_EQ(dialogs.pages[0].parameters.Get<LotteryController::GachaRewards>("Rewards").size(), 10u);
    EXPECT_EQ(dialogs.tips.size(), 1u);

    player<LotteryController>().CollectGachaRewards(3, 1);
    EXPECT_EQ(server.calls.size(), 2u) << "there is nothing in it";
    SignIn();
    EXPECT_EQ(Has(CurrencyType::ENERGY_SERUM), 1);
}

TEST_F(GachaTest, KilledAtAnyMomentEveryTokenHasItsAward) {
    tables.Write("PBGachaAwardConfig",
                 "GachaAwardID,GachaID,AwardType,AwardID,AwardNum,AwardWeight\n11,1,1,18,7,10\n");
    player<Wallet>().EarnCurrency(CurrencyType::ENERGY_SERUM, 1e8, true);
    const CustomDouble tokens = Has(CurrencyType::ENERGY_SERUM);
    for (int round = 0; round < 6; ++round) {
        SignOut();
        DBController::DisposeUserConnection();
        RunAndKill(device.GetDice(), [&](int n) {
            if (n == 0) SignIn();
            player<LotteryController>().CollectGachaRewards(1, 1 + n % 10);
        });
        SignIn();
        EXPECT_EQ(Has(CurrencyType::SkinVoucher), (tokens - Has(CurrencyType::ENERGY_SERUM)) * 7);
    }
    EXPECT_GT(Has(CurrencyType::SkinVoucher), 0) << "hardly anything was done";
}

}  // namespace
}  // namespace game
