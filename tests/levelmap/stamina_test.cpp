#include "levelmap/stamina.h"

#include "ads/ad_controller.h"
#include "app/badge_rule.h"
#include "native/sdks.h"
#include "tests/levelmap/stages_fixture.h"

namespace game {
namespace {

class StaminaTest : public StagesFixture {
  protected:
    StaminaTest() { tables.Write("PBConsumptionConfig", "ConsumptionTimes,ExtraStaminaPrice\n1,50\n2,80\n"); }
    void SetUp() override {
        StagesFixture::SetUp();
        player<Wallet>().EarnCurrency(CurrencyType::GEM, 900, true);
    }
    static Stamina& stamina() { return player<Stamina>(); }
};

TEST_F(StaminaTest, CostsMoreWithEachPurchaseOfADay) {
    server.Refuse();
    EXPECT_TRUE(stamina().BuyStamina());
    EXPECT_EQ(Has(CurrencyType::GEM), 1000);
    server.Allow();
    for (const int32_t left : {950, 870, 790}) {
        EXPECT_TRUE(stamina().BuyStamina());
        EXPECT_EQ(Has(CurrencyType::GEM), left);
    }
    EXPECT_EQ(Has(CurrencyType::STAMINA), 45 + 90) << "also beyond the limit";
    SignIn();
    EXPECT_EQ(stamina().GetPrice(), 80);
    Play(86400);
    EXPECT_EQ(stamina().GetPrice(), 50);
}

TEST_F(StaminaTest, TheWayToTheMapIsMarkedWhileMoreWouldComeInVain) {
    const auto isMarked = [] { return BadgeRule::IsShown(BadgeType::Home_Button_Adventure); };
    EXPECT_TRUE(isMarked());
    player<Wallet>().SpendCurrency(CurrencyType::STAMINA, 5, true);
    EXPECT_FALSE(isMarked());
    Play(86400);
    EXPECT_TRUE(isMarked());
}

TEST_F(StaminaTest, AVideoBringsSomeOnceADay) {
    (void)AdController::Instance().HasAd();
    RunFrames();
    Sdks::scriptedAds.isWatchedToTheEnd = false;
    EXPECT_TRUE(stamina().WatchForStamina());
    RunFrames();
    EXPECT_EQ(Has(CurrencyType::STAMINA), 45);
    Sdks::scriptedAds.isWatchedToTheEnd = true;
    server.holdsAnswers = true;
    for (int film = 0; film < 2; ++film) {
        EXPECT_TRUE(stamina().WatchForStamina());
        RunFrames();
    }
    server.Answer();
    EXPECT_EQ(Has(CurrencyType::STAMINA), 75);
    EXPECT_FALSE(stamina().WatchForStamina());
}

TEST_F(StaminaTest, TheLimitGrowsUntilItsEnd) {
    player<Wallet>().EarnCurrency(CurrencyType::GEM, 100'000, true);
    server.holdsAnswers = true;
    for (int tap = 0; tap < 2; ++tap) EXPECT_TRUE(stamina().UpgradeStaminaLimit());
    server.Answer();
    EXPECT_EQ(model().staminaLimit, 55);
    server.holdsAnswers = false;
    while (stamina().UpgradeStaminaLimit()) continue;
    SignIn();
    EXPECT_EQ(model().staminaLimit, 180);
    EXPECT_EQ(Has(CurrencyType::GEM), 101'000 - 27 * 240);
}

}  // namespace
}  // namespace game
