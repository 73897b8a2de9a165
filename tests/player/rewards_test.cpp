#include "player/rewards.h"

#include "player/currency_type.h"
#include "player/wallet.h"
#include "tests/player/player_fixture.h"
#include "tests/scripted_dice.h"

namespace game {
namespace {

using testing::ElementsAre;

class RewardsTest : public PlayerFixture {
  protected:
    RewardsTest() {
        tables.Write("PBChestConfig",
                     "ChestID,ChestType,Amount,RewardsType,RewardsID,RewardsNum,RewardsWeight\n"
                     "1,1,3,1|1,4|7,10|20,1|1\n"
                     "2,2,3,1,4,10,1\n");
        SignIn();
    }
};

TEST_F(RewardsTest, AChestGivesEachEntryOnce) {
    ScriptedDice dice(device, {1, 0});
    const std::vector<CommonItemModel> drawn = Rewards::OpenChest(1);
    ASSERT_EQ(drawn.size(), 2u);
    EXPECT_EQ(drawn[0].id, 4);
    EXPECT_EQ(drawn[1].id, 7);
    EXPECT_EQ(drawn[1].count, 20);
    EXPECT_TRUE(Rewards::OpenChest(2).empty()) << "of another kind";
    EXPECT_TRUE(Rewards::OpenChest(99).empty());
}

// One reward of a letter that can't be read must not cost the others.
TEST_F(RewardsTest, SkipsWhatCannotBeRead) {
    Rewards& rewards = player<Rewards>();
    for (const MailRewardModel& reward :
         {MailRewardModel{"?", 1, 5}, MailRewardModel{"4", 1, NAN}, MailRewardModel{"99999999999", 1, 5},
          MailRewardModel{"4", 77, 5}, MailRewardModel{" 4", 1, 5}, MailRewardModel{"", 3, 30}})
        rewards.CollectRewards(reward);
    EXPECT_EQ(player<Wallet>().GetCurrencyCount(CurrencyType::COIN), 5);
    EXPECT_EQ(model().GetUserExp(), 30);
}

}  // namespace
}  // namespace game
