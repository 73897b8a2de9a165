#include "assets/asset_bundle_config_map.h"
#include "assets/packed_assets.h"
#include "engine/scene/template.h"
#include "home/views/home_ui_bottom_cell.h"
#include "tests/heroes/heroes_fixture.h"
#include "tests/ui/pages_fixture.h"
#include "ui/widgets/beckon.h"

namespace game {
namespace {

class BottomBarTest : public PagesFixture<HeroesFixture> {};

TEST_F(BottomBarTest, HeroesBeckonAsLongAsThereIsEnergyForThem) {
    const auto source = PackedAssets::LoadTemplate(AssetBundleConfigMap::AB_STARTUP, "HomeUIBottomCell");
    ASSERT_TRUE(source);
    const auto show = [&](ViewItemType type) {
        engine::Node* button = source->Instantiate();
        button->Get<HomeUIBottomCell>()->UpdateContent({.viewItemType = type});
        return button->Find<Beckon>("icon");
    };
    const Beckon *heroes = show(ViewItemType::Hero), *pets = show(ViewItemType::Pet);
    player<Wallet>().SpendCurrency(CurrencyType::ENERGY, Has(CurrencyType::ENERGY), true);
    EXPECT_FALSE(heroes->IsEnabled());
    player<Wallet>().EarnCurrency(CurrencyType::ENERGY, 800, true);
    EXPECT_TRUE(heroes->IsEnabled());
    EXPECT_FALSE(pets->IsEnabled());
}

}  // namespace
}  // namespace game
