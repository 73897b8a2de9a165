#include "quests/newcomer_rewards.h"

#include "app/badge_rule.h"
#include "gear/gear_controller.h"
#include "player/currency_type.h"
#include "player/wallet.h"
#include "proto/quests_records.pb.h"
#include "tests/filled.h"
#include "tests/player/player_fixture.h"

namespace game {
namespace {

using testing::ElementsAre;

class NewcomerRewardsTest : public PlayerFixture {
  protected:
    NewcomerRewardsTest() {
        device.SetUtcTicks(DateTime(2021, 3, 5, 23, 30, 0).Ticks());
        tables.Write("PBGearConfig", "GearID,GearTypeID\n11,1\n");
        tables.Write("PBNewBirdAwardConfig",
                     "NewBirdAwardID,NewBirdAwardTypes,NewBirdAwardIDs,NewBirdAwardNums\n"
                     "1,2|77,1|5,50|5\n2,3|2,11|4,1|300\n3,2,1,70\n");
        SignIn();
    }
    static void Collect(size_t place) {
        NewcomerRewards& rewards = player<NewcomerRewards>();
        rewards.Collect(rewards.GetGifts()[place]);
    }
    static double Has(int32_t currency) { return player<Wallet>().GetCurrencyCount(currency); }
};

TEST_F(NewcomerRewardsTest, EachDayOpensAtMidnightAndWaits) {
    const double gems = Has(CurrencyType::GEM);
    Collect(0);
    Collect(0);
    EXPECT_EQ(Has(CurrencyType::GEM), gems + 50);
    EXPECT_FALSE(BadgeRule::IsShown(BadgeType::Newbee_Has_Reward));
    Collect(1);
    EXPECT_THAT(dialogs.tips, ElementsAre("award.signIn.refuseCollection"));
    device.Advance(1800);
    EXPECT_TRUE(BadgeRule::IsShown(BadgeType::Newbee_Has_Reward));
    device.Advance(10 * 86'400);
    SignIn();
    Collect(2);
    Collect(1);
    SignIn();
    EXPECT_EQ(Has(CurrencyType::GEM), gems + 120);
    EXPECT_EQ(Has(CurrencyType::COIN), 300);
    EXPECT_EQ(player<GearController>().FindGearNumByConfigId(11), 1);
    EXPECT_FALSE(BadgeRule::IsShown(BadgeType::Newbee_Has_Reward));
}

TEST_F(NewcomerRewardsTest, TwoAnswersPayOnceAndAFullBagPaysNothing) {
    const double gems = Has(CurrencyType::GEM);
    server.holdsAnswers = true;
    Collect(0);
    Collect(0);
    server.Answer();
    EXPECT_EQ(Has(CurrencyType::GEM), gems + 50);
    server.holdsAnswers = false;
    device.Advance(86'400);
    while (player<GearController>().ObtainGearModel(11)) {
    }
    Keep();
    Collect(1);
    EXPECT_THAT(dialogs.tips, ElementsAre("rpg.common.buyGear.backpackFull"));
    EXPECT_EQ(Has(CurrencyType::COIN), 0);
    EXPECT_FALSE(player<NewcomerRewards>().GetGifts()[1]->isCollected);
}

TEST_F(NewcomerRewardsTest, RowAndBackupKeepAllOfAGift) {
    const auto row = FillRow<DBNewbeeRewardModel>();
    EXPECT_EQ(NewbeeRewardModel(NewbeeRewardModel(row).ConvertToProtoBuffer()).ToDBModel(), row);
}

}  // namespace
}  // namespace game
