#include "assets/asset_bundle_config_map.h"
#include "assets/packed_assets.h"
#include "engine/scene/template.h"
#include "home/page_paths.h"
#include "home/views/home_ui_bottom_cell.h"
#include "tests/heroes/heroes_fixture.h"
#include "tests/pets/pet_tables.h"
#include "tests/ui/pages_fixture.h"
#include "ui/widgets/beckon.h"

namespace game {
namespace {

class BottomBarTest : public PagesFixture<HeroesFixture> {
  protected:
    static engine::Node* ShowButton(ViewItemType type) {
        const auto source = PackedAssets::LoadTemplate(AssetBundleConfigMap::AB_STARTUP, "HomeUIBottomCell");
        engine::Node* button = source->Instantiate();
        button->Get<HomeUIBottomCell>()->UpdateContent({.viewItemType = type});
        return button;
    }
};

TEST_F(BottomBarTest, ARedDotGoesWithWhatItStandsFor) {
    const engine::Node* adventure = ShowButton(ViewItemType::Adventure);
    const auto hasDot = [&] { return adventure->Find("badge/badge")->IsActive(); };
    EXPECT_TRUE(hasDot()) << "full stamina";
    player<Wallet>().SpendCurrency(CurrencyType::STAMINA, 5, true);
    EXPECT_FALSE(hasDot());
}

TEST_F(BottomBarTest, HeroesBeckonAsLongAsThereIsEnergyForThem) {
    const auto* heroes = ShowButton(ViewItemType::Hero)->Find<Beckon>("icon");
    const auto* pets = ShowButton(ViewItemType::Pet)->Find<Beckon>("icon");
    player<Wallet>().SpendCurrency(CurrencyType::ENERGY, Has(CurrencyType::ENERGY), true);
    EXPECT_FALSE(heroes->IsEnabled());
    player<Wallet>().EarnCurrency(CurrencyType::ENERGY, 800, true);
    EXPECT_TRUE(heroes->IsEnabled());
    EXPECT_FALSE(pets->IsEnabled());
}

class PetsTabTest : public PagesFixture<PetFixture> {};

TEST_F(PetsTabTest, IsLockedUntilTheFirstPetHasCome) {
    const PageOnScreen bars{engine, PagePaths::CommonUI};
    const std::string lock = "bottombar/button_4/lock";
    bars.Open();
    EXPECT_TRUE(bars.IsShown(lock));
    pets().ObtainFragment(3001, 100, true);
    EXPECT_TRUE(bars.Find(lock));
    EXPECT_FALSE(bars.IsShown(lock));
}

}  // namespace
}  // namespace game
