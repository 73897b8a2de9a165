#include "rewards/card_chest.h"

#include "player/currency_type.h"
#include "player/wallet.h"
#include "steps/step_chests.h"
#include "tests/steps/steps_fixture.h"

namespace game {
namespace {

constexpr const char* DAY = "2021-03-05";

class CardChestTest : public StepsFixture {
  protected:
    void SetUp() override {
        StepsFixture::SetUp();
        AddDay(DAY, 5000);
        player<Wallet>().EarnCurrency(CurrencyType::GEM, 200 - Count(CurrencyType::GEM), true);
        energy = Count(CurrencyType::ENERGY);
    }
    static CustomDouble Count(int32_t currency) { return player<Wallet>().GetCurrencyCount(currency); }
    static CardChest MakeChest(int cards) {
        ShufflesRewardModel model{.lv = 3, .date = DAY, .rewards = {}};
        for (int i = 0; i < cards; ++i)
            model.rewards.push_back({Reward::RewardType::Currency, CurrencyType::ENERGY, 100 * (i + 1)});
        return CardChest(model);
    }

    CustomDouble energy;
};

TEST_F(CardChestTest, ASingleRewardIsPaidTogetherWithTheMark) {
    CardChest chest = MakeChest(1);
    chest.Begin();
    EXPECT_TRUE(player<StepDays>().GetStepActivityOfDate(DAY)->IsCollected(3));
    EXPECT_EQ(Count(CurrencyType::ENERGY), energy + 100);
    EXPECT_FALSE(chest.Open(0)) << "he has it already";
}

TEST_F(CardChestTest, EachFurtherCardCostsMoreAndNothingIsTakenWithoutAReward) {
    CardChest chest = MakeChest(4);
    chest.Begin();
    EXPECT_EQ(Count(CurrencyType::ENERGY), energy) << "he has to choose";
    EXPECT_TRUE(chest.Open(2));
    EXPECT_EQ(chest.GetPrice(), 50);
    EXPECT_TRUE(chest.Open(0));
    EXPECT_FALSE(chest.Open(0));
    EXPECT_FALSE(chest.Open(4)) << "there are four";
    EXPECT_EQ(Count(CurrencyType::GEM), 150);
    EXPECT_TRUE(chest.Open(1));
    EXPECT_EQ(chest.GetPrice(), 200);
    EXPECT_FALSE(chest.Open(3)) << "50 gems are left";
    EXPECT_EQ(Count(CurrencyType::GEM), 50);
    EXPECT_EQ(Count(CurrencyType::ENERGY), energy + 600);
}

TEST_F(CardChestTest, WhoeverIsInterruptedGetsACardByChance) {
    MakeChest(4).Begin();
    SignIn();  // the game has ended while he looked at them
    player<StepChests>().ChooseForHim();
    const double won = Count(CurrencyType::ENERGY) - energy;
    EXPECT_THAT(won, testing::AnyOf(100, 200, 300, 400));
    EXPECT_THAT(dialogs.pages, testing::SizeIs(1)) << "he sees what it was";
    SignIn();
    player<StepChests>().ChooseForHim();
    EXPECT_EQ(Count(CurrencyType::ENERGY), energy + won);

    CardChest left = MakeChest(4);
    left.Begin();
    MakeChest(4).Begin();
    EXPECT_GT(Count(CurrencyType::ENERGY), energy + won) << "another one opens, and this one isn't forgotten";
    player<StepChests>().ChooseForHim();
    const CustomDouble all = Count(CurrencyType::ENERGY);
    EXPECT_FALSE(left.Open(1)) << "the answer came too late";
    EXPECT_EQ(Count(CurrencyType::ENERGY), all);
}

}  // namespace
}  // namespace game
