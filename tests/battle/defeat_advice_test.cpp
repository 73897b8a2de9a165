#include "battle/defeat_advice.h"

#include "levelmap/stage_progress.h"
#include "player/user_model.h"
#include "tests/heroes/heroes_fixture.h"
#include "tests/pets/pet_tables.h"

namespace game {
namespace {

using Kind = DefeatAdvice::Kind;

TEST_F(HeroesFixture, AfterADefeatHeHearsWhatHeCanDoNow) {
    SignIn();
    model().SetLevel(10);
    Keep();
    player<GearController>().WearGear(model().OwnedGears.front()->InstanceID, 1, Hero());
    const auto spendAll = [this] {
        for (const int32_t type : model().currencyProperty.types())
            player<Wallet>().SpendCurrency(type, Has(type), true);
    };
    const auto find = [] {
        std::vector<Kind> kinds;
        for (const auto& advice : player<DefeatAdvice>().Find()) kinds.push_back(advice.kind);
        return kinds;
    };
    spendAll();
    EXPECT_EQ(find(), std::vector<Kind>());
    player<Wallet>().EarnCurrency(CurrencyType::COIN, PLENTY, true);
    EXPECT_EQ(find(), std::vector{Kind::Gear});
    GivePlenty();
    EXPECT_EQ(find(), (std::vector{Kind::Star, Kind::Level, Kind::Gear}));
    EXPECT_EQ(player<DefeatAdvice>().Find().front().heroId, Hero().id);
}

TEST_F(PetFixture, AfterADefeatPetsAreAdvisedOnceTheyAreExplained) {
    tables.Write("PBStageConfig", "StageID,StageShowOrder\n10310,3-10\n");
    Pet(3001);
    player<Wallet>().EarnCurrency(CurrencyType::COIN, 1000, true);
    const auto isAdvised = [] {
        return std::ranges::count(player<DefeatAdvice>().Find(), Kind::Pets, &DefeatAdvice::Advice::kind) > 0;
    };
    EXPECT_FALSE(isAdvised());
    player<StageProgress>().SetPassStage(10310, 1, {});
    EXPECT_TRUE(isAdvised());
}

}  // namespace
}  // namespace game
