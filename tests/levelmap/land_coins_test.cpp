#include "levelmap/land_coins.h"

#include "ads/ad_controller.h"
#include "levelmap/stage_models.h"
#include "native/sdks.h"
#include "player/currency_price_model.h"
#include "player/flag_model.h"
#include "tests/levelmap/stages_fixture.h"

namespace game {
namespace {

using testing::ElementsAre;

// The first land is won, and its store has been emptied.
class LandCoinsTest : public StagesFixture {
  protected:
    void SetUp() override {
        StagesFixture::SetUp();
        stages().SetPassStage(10101, 1, {});
        stages().SetPassStage(10102, 1, {});
        EXPECT_EQ(Stored(), 600) << "it begins full";
        lands().CollectGroup(101, false);
        EXPECT_EQ(Has(CurrencyType::COIN), 600);
    }
    static LandCoins& lands() { return player<LandCoins>(); }
    double Stored(size_t land = 0, int32_t currency = CurrencyType::COIN) {
        return model().stageGroups[land]->currencyGeneratorModels[currency].storedCount;
    }
};

TEST_F(LandCoinsTest, GatherUntilTheStoreIsFull) {
    int told = 0;
    MessageCenter::AddListener(MessageType::UpdateBadge, MessageEvent([&](Message& message) {
                                   told +=
                                       message.Get<int32_t>("BadgeID") == BadgeID::HomeButton_Adventure_New;
                               }));
    Play(3600);
    EXPECT_NEAR(Stored(), 60, 0.1);
    EXPECT_FALSE(lands().CheckLevelMapCollectFull());
    Play(86400);
    EXPECT_EQ(Stored(), 600);
    EXPECT_TRUE(lands().CheckLevelMapCollectFull());
    EXPECT_EQ(told, 1);
}

// Whatever was gathered is saved together with the time it took.
TEST_F(LandCoinsTest, CountNoTimeTwiceWhenTheAppIsKilled) {
    for (int start = 0; start < 3; ++start) {
        Play(1800);
        SignIn();  // without leaving properly
    }
    Play(1);
    EXPECT_NEAR(Stored(), 90, 1);
}

TEST_F(LandCoinsTest, PayOnlyWithTheServersYesAndOnlyOnce) {
    Play(3600);
    const double coins = Has(CurrencyType::COIN);
    server.Refuse();
    lands().CollectGroup(101, false);
    EXPECT_EQ(Has(CurrencyType::COIN), coins);
    server.Allow();
    server.holdsAnswers = true;
    lands().CollectGroup(101, false);
    lands().CollectGroup(101, false);
    server.Answer();
    EXPECT_NEAR(Has(CurrencyType::COIN), coins + 60, 1);
    SignIn();
    EXPECT_NEAR(Has(CurrencyType::COIN), coins + 60, 1);
    EXPECT_LT(Stored(), 1);
}

TEST_F(LandCoinsTest, AVideoDoublesThem) {
    Play(3600);
    const double coins = Has(CurrencyType::COIN);
    (void)AdController::Instance().HasAd();
    RunFrames();
    Sdks::scriptedAds.isWatchedToTheEnd = false;
    lands().CollectGroup(101, true);
    RunFrames();
    EXPECT_EQ(Has(CurrencyType::COIN), coins);
    Sdks::scriptedAds.isWatchedToTheEnd = true;
    lands().CollectGroup(101, true);
    RunFrames();
    EXPECT_NEAR(Has(CurrencyType::COIN), coins + 120, 1);
}

TEST_F(LandCoinsTest, AllLandsAreCollectedAtOnce) {
    stages().SetPassStage(10202, 1, {});
    Play(3600);
    const double coins = Has(CurrencyType::COIN);
    lands().CollectAllGroups();
    EXPECT_EQ(Has(CurrencyType::COIN), coins) << "not open yet";

    std::vector<int32_t> told;
    CustomDouble coinsToldOf;
    MessageCenter::AddListener(
        MessageType::LevelMap_CollectCurrencyGenerator, MessageEvent([&](Message& message) {
            told.push_back(message.Get<int32_t>("group"));
            coinsToldOf += message.Get<CurrencyPriceModel>("PriceModel")[CurrencyType::COIN];
        }));
    stages().SetPassStage(10110, 1, {});
    lands().CollectAllGroups();
    EXPECT_NEAR(double(coinsToldOf), 660, 1);
    EXPECT_NEAR(Has(CurrencyType::COIN), coins + 660, 1);
    EXPECT_EQ(Has(CurrencyType::FitStone), 10);
    EXPECT_THAT(told, ElementsAre(101, 102));
    Play(3600);
    lands().CollectGroup(101, false);
    EXPECT_NEAR(lands().GetSecondsToNextFullStore(), 9 * 3600, 60) << "that of the other land";
}

TEST_F(LandCoinsTest, LargerStoresCostMoreEachTime) {
    player<Wallet>().EarnCurrency(CurrencyType::GEM, 200, true);
    EXPECT_TRUE(lands().ExtendStorage(CurrencyType::COIN));
    EXPECT_TRUE(lands().ExtendStorage(CurrencyType::COIN));
    EXPECT_FALSE(lands().ExtendStorage(CurrencyType::COIN)) << "no gems are left";
    EXPECT_EQ(Has(CurrencyType::GEM), 0);
    SignIn();
    Play(86400);
    EXPECT_EQ(Stored(), 800);
    player<Wallet>().EarnCurrency(CurrencyType::GEM, 10000, true);
    while (lands().ExtendStorage(CurrencyType::COIN)) continue;
    EXPECT_EQ(lands().GetExtensionCount(CurrencyType::COIN), 10);
}

// An older table may have had another currency there.
TEST_F(LandCoinsTest, KeepWhatTheTableNoLongerKnows) {
    model().stageGroups[0]->currencyGeneratorModels[77] = CurrencyGeneratorModel(101, 77);
    model().stageGroups.push_back(std::make_shared<StageGroupModel>(999));
    model().stageGroups.back()->currencyGeneratorModels[4] = CurrencyGeneratorModel(999, 4);
    ASSERT_TRUE(SaveDB(model()));
    SignIn();
    Play(3600);
    EXPECT_EQ(Stored(0, 77), 0);
    EXPECT_EQ(Stored(1), 0);
    EXPECT_FALSE(lands().CheckLevelMapCollectFull());
}

}  // namespace
}  // namespace game
