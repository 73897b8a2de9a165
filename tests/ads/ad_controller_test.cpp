#include "ads/ad_controller.h"

#include "app/identifies.h"
#include "app/settings.h"
#include "native/sdks.h"
#include "player/currency_type.h"
#include "player/wallet.h"
#include "startup/app_life.h"
#include "store/month_card.h"
#include "tests/player/player_fixture.h"

namespace game {
namespace {

using testing::ElementsAre;
using testing::IsEmpty;

class AdControllerTest : public PlayerFixture {
  protected:
    AdControllerTest() {
        MessageCenter::AddListener(MessageType::Model_Ads_WatchedRewardVideo,
                                   MessageEvent([this](Message& message) {
                                       watched.push_back(message.Get<AdVideoType>(Identifies::ADS_TYPE));
                                   }));
    }
    ~AdControllerTest() override { sdk = {}; }

    void RunSeconds(double seconds) {
        for (double passed = 0; passed < seconds; passed += 0.1) engine.Frame(0.1);
    }
    void Show(AdVideoType type) {
        AdController::Instance().ShowAd(type, [this](bool isRewarded) { ends.push_back(isRewarded); });
    }

    ScriptedAdSdk& sdk = Sdks::scriptedAds;
    std::vector<AdVideoType> watched;
    std::vector<bool> ends;
};

TEST_F(AdControllerTest, OnlyAWatchedVideoCounts) {
    for (const bool isWatched : {false, true, true}) {
        sdk.isWatchedToTheEnd = isWatched;
        ASSERT_TRUE(AdController::Instance().HasAd());
        Show(AdVideoType::Stamina);
        EXPECT_TRUE(AppState::closeMemberLogin);
        RunSeconds(0.2);
    }
    EXPECT_THAT(ends, ElementsAre(false, true, true));
    EXPECT_THAT(watched, ElementsAre(AdVideoType::Stamina, AdVideoType::Stamina));
    RunSeconds(1.2);
    EXPECT_FALSE(AppState::closeMemberLogin);
}

TEST_F(AdControllerTest, OneThatCantBeShownEndsToo) {
    ASSERT_TRUE(AdController::Instance().HasAd());
    sdk.canShow = false;
    Show(AdVideoType::Stamina);
    RunSeconds(1.5);
    EXPECT_THAT(ends, ElementsAre(false));
    EXPECT_FALSE(AppState::closeMemberLogin);
    sdk.canShow = true;
    Show(AdVideoType::Stamina);
    RunSeconds(0.2);
    EXPECT_THAT(ends, ElementsAre(false, true));
}

TEST_F(AdControllerTest, WhileOnePlaysThereIsNoOther) {
    std::function<void(bool)> close;
    sdk.screen = [&](std::function<void(bool)> onClosed) { close = std::move(onClosed); };
    Show(AdVideoType::MapReward);
    RunSeconds(0.2);
    Show(AdVideoType::DailyHealth);
    EXPECT_THAT(ends, ElementsAre(false));
    close(true);
    RunSeconds(0.2);
    EXPECT_THAT(watched, ElementsAre(AdVideoType::MapReward));
    EXPECT_TRUE(AdController::Instance().HasAd()) << "the next one has loaded meanwhile";
}

TEST_F(AdControllerTest, AFailedLoadIsTriedAgainAfterTenSeconds) {
    sdk.isReady = false;
    EXPECT_FALSE(AdController::Instance().HasAd());
    Show(AdVideoType::Gem);
    EXPECT_THAT(dialogs.tips, ElementsAre("No advertise yet"));
    sdk.isReady = true;
    RunSeconds(9);
    EXPECT_FALSE(AdController::Instance().HasAd());
    RunSeconds(2);
    EXPECT_TRUE(AdController::Instance().HasAd());
    EXPECT_EQ(sdk.units.size(), 2u);
}

TEST_F(AdControllerTest, GemsAreItsOwnReward) {
    SignIn();
    Show(AdVideoType::Gem);
    RunSeconds(0.2);
    SignIn();
    EXPECT_EQ(player<Wallet>().GetCurrencyCount(CurrencyType::GEM), 10'100);
}

TEST_F(AdControllerTest, WhoStartsAnewAfterOneIsCheckedAgain) {
    Show(AdVideoType::Stamina);
    RunSeconds(0.2);
    ASSERT_THAT(ends, ElementsAre(true));
    ASSERT_TRUE(AppState::closeMemberLogin);
    AppLife::ClearDataWhenReLanching();
    EXPECT_FALSE(AppState::closeMemberLogin);
}

TEST_F(AdControllerTest, TheSuperMonthCardSparesThem) {
    SignIn();
    player<MonthCard>().level = MonthCard::Level::High;
    Settings::Set("ads.disabled", "on");
    EXPECT_TRUE(AdController::Instance().HasAd());
    Show(AdVideoType::Stamina);
    EXPECT_THAT(ends, ElementsAre(true));
    EXPECT_THAT(watched, ElementsAre(AdVideoType::Stamina));
    EXPECT_FALSE(AppState::closeMemberLogin);
}

TEST_F(AdControllerTest, TheyCanBeSwitchedOff) {
    Settings::Set("ads.disabled", "on");
    Show(AdVideoType::Stamina);
    EXPECT_THAT(ends, ElementsAre(false));
    EXPECT_THAT(sdk.units, IsEmpty());
}

}  // namespace
}  // namespace game
