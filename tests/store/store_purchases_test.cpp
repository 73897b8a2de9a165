// What a purchase takes and gives, and what it must never do.
#include "gear/gear_controller.h"
#include "heroes/hero_controller.h"
#include "pets/pet_controller.h"
#include "proto/messages.pb.h"
#include "storage/db_controller.h"
#include "tests/run_and_kill.h"
#include "tests/store/store_fixture.h"
#include "tournament/season_models.h"

namespace game {
namespace {

using testing::IsEmpty;
using testing::IsSupersetOf;
using testing::UnorderedElementsAre;

class StorePurchasesTest : public StoreFixture {
  protected:
    StorePurchasesTest() {
        for (const int32_t currency : {CurrencyType::GEM, CurrencyType::COIN, CurrencyType::GLORY,
                                       CurrencyType::FitStone, CurrencyType::GUILD_PERSON_POINT})
            Give(currency, 2000 - double(Has(currency)));
    }
    int32_t CountGear(int32_t id) { return player<GearController>().FindGearNumByConfigId(id); }
    void FillBag() {
        while (player<GearController>().ObtainGearModel(11000003)) continue;
        player<GearController>().SaveAllGears();
    }
};

TEST_F(StorePurchasesTest, EachKindOfOfferIsPaidAndGranted) {
    Buy(Offer(Shop::Hero, 0));
    EXPECT_TRUE(player<HeroController>().IsOwnHero(18));
    EXPECT_EQ(Has(CurrencyType::GEM), 1700);
    EXPECT_FALSE(Offer(Shop::Hero, 0).CanBeBought());

    Buy(Offer(Shop::Gear, 0));
    EXPECT_EQ(CountGear(11000203), 1);
    EXPECT_EQ(Has(CurrencyType::COIN), 1500);

    Buy(Offer(Shop::Glory, 0));
    EXPECT_EQ(Has(CurrencyType::FitStone), 2020);
    EXPECT_EQ(Has(CurrencyType::GLORY), 1960);
    EXPECT_EQ(Offer(Shop::Glory, 0).purchaseTimes, 2);

    Buy(Offer(Shop::Glory, 1));
    EXPECT_EQ(Offer(Shop::Glory, 1).purchaseTimes, -1) << "as often as he likes";

    Buy(Offer(Shop::Glory, 2));
    EXPECT_EQ(player<PetController>().GetFrameCount(3002), 5);
    EXPECT_TRUE(Offer(Shop::Glory, 2).soldout);
    EXPECT_THAT(server.calls, IsSupersetOf({"hero/buyShopItem", "gear/buyShopItem"}));

    SignIn();
    EXPECT_EQ(Has(CurrencyType::GLORY), 1840);
    EXPECT_EQ(CountGear(11000203), 1);
    EXPECT_TRUE(Offer(Shop::Glory, 2).soldout);
}

TEST_F(StorePurchasesTest, WhatAllowedAPurchaseIsTestedAgain) {
    // Two answers, and one hero.
    server.holdsAnswers = true;
    const StoreItemModel hero = Offer(Shop::Hero, 0);
    Buy(hero);
    Buy(hero);
    server.Answer();
    EXPECT_EQ(Has(CurrencyType::GEM), 1700);

    // His glory goes while he thinks about it.
    dialogs.answers = false;
    dialogs.questions.clear();
    Buy(Offer(Shop::Glory, 1));
    ASSERT_EQ(dialogs.questions.size(), 1u);
    EXPECT_EQ(dialogs.questions[0].price[CurrencyType::GLORY], Offer(Shop::Glory, 1).price);
    player<Wallet>().SpendCurrency(CurrencyType::GLORY, 1990, true);
    dialogs.questions[0].yes();
    EXPECT_EQ(Has(CurrencyType::GLORY), 10);
    EXPECT_EQ(Has(CurrencyType::BlessingGem), 0);
}

TEST_F(StorePurchasesTest, AFullBagOrAnEmptyPurseBuysNothing) {
    FillBag();
    Buy(Offer(Shop::Gear, 0));
    EXPECT_EQ(Has(CurrencyType::COIN), 2000);
    EXPECT_TRUE(Offer(Shop::Gear, 0).CanBeBought());
    player<Wallet>().SpendCurrency(CurrencyType::GLORY, 2000, true);
    Buy(Offer(Shop::Glory, 0));
    EXPECT_EQ(Has(CurrencyType::FitStone), 2000);
    EXPECT_EQ(dialogs.tips.size(), 2u);
    server.Refuse();
    Buy(Offer(Shop::Hero, 0));
    EXPECT_FALSE(player<HeroController>().IsOwnHero(18));
}

TEST_F(StorePurchasesTest, ABoxGivesAndItsPlaceIsFilledAnew) {
    const auto buyBox = [&](size_t place) {
        player<StorePurchases>().PurchaseGloryBox(Offer(Shop::Glory, place));
    };
    buyBox(3);
    EXPECT_EQ(Has(CurrencyType::GLORY), 1910);
    EXPECT_TRUE(Offer(Shop::Glory, 3).CanBeBought());
    EXPECT_THAT(server.calls, IsEmpty());
    const auto choice = dialogs.pages.back().parameters.Get<TournamentCollectRewardModel>("collectReward");
    EXPECT_THAT(choice.gears, UnorderedElementsAre(31000303, 41000303, 51000303, 61000303));
    EXPECT_EQ(choice.gears[0], choice.defaultGearID);
    const int32_t other = choice.gears[1];
    for (int twice = 0; twice < 2; ++twice)
        player<StorePurchases>().ExchangeBoxedGear(choice.defaultInstanceID, other);
    SignIn();
    EXPECT_EQ(CountGear(choice.defaultGearID), 0);
    EXPECT_EQ(CountGear(other), 1);
    buyBox(4);
    EXPECT_EQ(Has(CurrencyType::GLORY), 1910) << "pets come to this shop later";
    model().SetLevel(30);
    Keep();
    buyBox(4);
    EXPECT_EQ(player<PetController>().GetFrameCount(3001), 5);
    EXPECT_EQ(Offer(Shop::Glory, 4).purchaseTimes, 2);
}

TEST_F(StorePurchasesTest, HeIsAskedBeforeHeSpendsFifty) {
    for (const auto& [price, questions] : {std::pair(49, 0u), {50, 1u}}) {
        const auto& shown = store().GetOffers(Shop::Glory)[1];
        shown->price = price;
        Keep();
        dialogs.questions.clear();
        Buy(*shown);
        EXPECT_EQ(dialogs.questions.size(), questions) << price;
    }
}

TEST_F(StorePurchasesTest, TheGuildTakesItsCoinsAndTheGameGivesTheGoods) {
    player<Wallet>().SpendCurrency(CurrencyType::GLORY, Has(CurrencyType::GLORY), true);  // nor any others
    server.holdsAnswers = true;
    Buy(Offer(Shop::Guild, 1));
    FillBag();
    const int32_t pieces = CountGear(41000303);
    const CustomDouble coins = Has(CurrencyType::COIN);
    server.Answer();
    EXPECT_EQ(CountGear(41000303), pieces);
    EXPECT_GT(Has(CurrencyType::COIN), coins) << "what finds no room is sold";
    EXPECT_FALSE(Offer(Shop::Guild, 1).CanBeBought());
    Buy(Offer(Shop::Guild, 2));
    server.Answer();
    EXPECT_GT(Has(CurrencyType::COIN), coins + 5000);
    EXPECT_EQ(Offer(Shop::Guild, 2).purchaseTimes, 1);

    server.calls.clear();
    player<HeroController>().ObtainHeroModel(24);
    Buy(Offer(Shop::Guild, 0));
    EXPECT_THAT(server.calls, IsEmpty()) << "he has this hero";
}

// Whenever the phone dies: he buys what can be bought once, and pays for a new offer of the same.
TEST_F(StorePurchasesTest, KilledAtAnyMomentNothingIsPaidWithoutItsGoods) {
    constexpr double PLENTY = 1e8;
    constexpr size_t FRAGMENTS = 2;
    player<PetController>().ObtainFragment(3002, 20, false);  // hatched, it collects from 0 on
    Give(CurrencyType::GLORY, PLENTY);
    Give(CurrencyType::GEM, PLENTY);
    const CustomDouble glory = Has(CurrencyType::GLORY);
    double bought = 0;
    for (int round = 0; round < 8; ++round) {
        SignOut();
        DBController::DisposeUserConnection();
        RunAndKill(device.GetDice(), [&](int n) {
            if (n == 0) SignIn();
            Buy(Offer(Shop::Glory, FRAGMENTS));
            store().Refresh(Shop::Glory);
        });
        SignIn();
        bought = double(glory - Has(CurrencyType::GLORY)) / 60;
        const double refreshed = model().currencyProperty[CurrencyType::GEM].Spent / 120;
        EXPECT_EQ(player<PetController>().GetFrameCount(3002), 5 * bought);
        EXPECT_EQ(bought - refreshed, Offer(Shop::Glory, FRAGMENTS).soldout ? 1 : 0);
    }
    EXPECT_GT(bought, 0) << "hardly anything was done";
}

}  // namespace
}  // namespace game
