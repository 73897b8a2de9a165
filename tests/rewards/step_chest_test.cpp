#include "rewards/step_chest.h"

#include "player/currency_type.h"
#include "player/wallet.h"
#include "tests/player/player_fixture.h"

namespace game {
namespace {

class StepChestTest : public PlayerFixture {
  protected:
    void SetUp() override {
        SignIn();
        player<Wallet>().EarnCurrency(CurrencyType::GEM, 200 - Count(CurrencyType::GEM), true);
        energy = Count(CurrencyType::ENERGY);
    }
    static CustomDouble Count(int32_t currency) { return player<Wallet>().GetCurrencyCount(currency); }
    StepChest MakeChest(int cards) {
        ShufflesRewardModel model{.lv = 3, .date = "2020-01-01", .collect = [this] { ++booked; }};
        for (int i = 0; i < cards; ++i)
            model.rewards.push_back({Reward::RewardType::Currency, CurrencyType::ENERGY, 100 * (i + 1)});
        return StepChest(model);
    }

    CustomDouble energy;
    int booked = 0;
};

TEST_F(StepChestTest, ASingleRewardIsPaidTogetherWithTheMark) {
    StepChest chest = MakeChest(1);
    chest.Begin();
    EXPECT_EQ(booked, 1);
    EXPECT_EQ(Count(CurrencyType::ENERGY), energy + 100);
    EXPECT_FALSE(chest.Open(0)) << "he has it already";
}

TEST_F(StepChestTest, EachFurtherCardCostsMoreAndNothingIsTakenWithoutAReward) {
    StepChest chest = MakeChest(4);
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

}  // namespace
}  // namespace game
