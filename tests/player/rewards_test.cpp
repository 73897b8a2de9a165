#include "player/rewards.h"

#include "battles/tables.h"
#include "gear/gear_controller.h"
#include "heroes/hero_controller.h"
#include "pets/pet_controller.h"
#include "player/currency_type.h"
#include "player/wallet.h"
#include "steps/step_days.h"
#include "steps/step_models.h"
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

TEST_F(RewardsTest, ALettersRuneNeedsRoom) {
    tables.Write("PBGlyphConfig", "GlyphID,GlyphBaseID\n1101,11\n");
    model().MaxRunePackageNum = 1;
    Keep();
    for (int letter = 0; letter < 2; ++letter)
        player<Rewards>().CollectRewards({"1101", RewardTypeIdentifies::RUNE_TYPE, 1});
    EXPECT_EQ(model().otherRuneModels.size(), 1u);
    EXPECT_THAT(dialogs.tips, ElementsAre("rune.mine.packageFull"));
}

TEST_F(RewardsTest, EachKindIsHisAndStaysSo) {
    using Type = RewardTypeIdentifies;
    constexpr int32_t HERO = 14, PET = 3002, SWORD = 11000103, RUNE = 1101;
    battles::UseTables("content/tables");
    SignIn();
    const double gems = player<Wallet>().GetCurrencyCount(CurrencyType::GEM);
    player<Rewards>().CollectMultipleRewards({{Type::CURRENCY_TYPE, CurrencyType::GEM, 7},
                                              {Type::GEAR_TYPE, SWORD, 1},
                                              {Type::HERO_TYPE, HERO, 1},
                                              {Type::STEP_TYPE, 0, 500},
                                              {Type::PET_FRAGNEBT_TYPE, PET, 4},
                                              {Type::RUNE_TYPE, RUNE, 1}});
    player<GearController>().SaveAllGears();
    player<Wallet>().SaveCurrencyQuantities();
    SignIn();
    EXPECT_EQ(player<Wallet>().GetCurrencyCount(CurrencyType::GEM), gems + 7);
    EXPECT_EQ(player<GearController>().FindGearNumByConfigId(SWORD), 1);
    EXPECT_TRUE(player<HeroController>().IsOwnHero(HERO));
    EXPECT_EQ(player<StepDays>().GetTodayActivity().totalSteps, 500);
    EXPECT_EQ(player<PetController>().GetFrameCount(PET), 4);
    EXPECT_EQ(model().otherRuneModels.size(), 1u);
}

}  // namespace
}  // namespace game
