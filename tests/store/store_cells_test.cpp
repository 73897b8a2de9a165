// What the shelves of the market and of the gardener's shop say about their goods.
#include "assets/packed_assets.h"
#include "engine/scene/template.h"
#include "player/currency_type.h"
#include "store/item_store_controller.h"
#include "store/page_paths.h"
#include "store/views/shelf_grid.h"
#include "store/views/store_item_cell_view.h"
#include "tests/heroes/heroes_fixture.h"
#include "tests/ui/pages_fixture.h"
#include "ui/transform_extension.h"

namespace game {
namespace {

std::string ReadPart(const engine::Node& node, const char* part) {
    const auto* text = node.Find<engine::Text>(part);
    return text ? text->GetText() : "nothing";
}
bool IsPartShown(const engine::Node& node, const char* part) {
    const engine::Node* found = node.Find(part);
    return found && found->IsActive();
}

class StoreCellsTest : public PagesFixture<HeroesFixture> {
  protected:
    StoreCellsTest() {
        tables.Write(
            "PBGachaShopConfig",
            "GachaShopOrderID,ItemType,ItemID,OrderNum,Shelf,Refresh,PurchaseLimit,CurrencyID,Price\n"
            "101,1,18,15,1,1,1,1,150\n"
            "201,1,30,1,2,2,3,1,40\n");
    }

    void SetUp() override {
        PagesFixture::SetUp();
        const auto source = PackedAssets::LoadTemplate("ab_ui.ab", "StoreItemCell");
        ASSERT_TRUE(source);
        engine::Node* shelf = engine::Node::Create("shelf");
        shelf->GiveRect();
        m_cell = source->Instantiate(shelf);
    }
    engine::Node& Show(const StoreItemModel& offer,
                       const std::optional<StoreItemCellView::Limit>& limit = {}) {
        m_cell->Get<StoreItemCellView>()->UpdateContent(offer, limit);
        return *m_cell;
    }
    static StoreItemModel Make(StoreItemType type, int32_t id) {
        StoreItemModel offer;
        offer.type = int32_t(type);
        offer.itemID = id;
        offer.commondityNum = 1;
        offer.purchaseTimes = 3;
        offer.currencyID = CurrencyType::GEM;
        offer.price = 300;
        return offer;
    }

    engine::Node* GetPage(const char* path) {
        for (int frame = 0; frame < 3; ++frame) engine.Frame(0.02);
        BasePage* page = PageManager::GetPage(path);
        return page ? page->root() : nullptr;
    }

  private:
    engine::Node* m_cell = nullptr;
};

TEST_F(StoreCellsTest, GearAndHeroesTellTheirClassAndWhatIsOff) {
    StoreItemModel axe = Make(StoreItemType::Gear, 11010401);
    axe.sellPercentage = 0.75f;
    EXPECT_EQ(ReadPart(Show(axe), "unlock/bar/classname/Text"), "Warriors");
    EXPECT_EQ(ReadPart(Show(axe), "unlock/flag/Text"), "-25%");

    EXPECT_EQ(ReadPart(Show(Make(StoreItemType::Hero, 14)), "unlock/bar/classname/Text"), "Guardians");
    EXPECT_FALSE(IsPartShown(Show(Make(StoreItemType::Hero, 14)), "unlock/flag"));
    EXPECT_FALSE(IsPartShown(Show(Make(StoreItemType::Currency_Guild, CurrencyType::COIN)), "unlock/bar"));
}

TEST_F(StoreCellsTest, WhatCantBeBoughtSaysWhy) {
    constexpr const char* BUTTON = "button/PriceContent/price";
    StoreItemModel hero = Make(StoreItemType::Hero, 14);
    EXPECT_FALSE(IsPartShown(Show(hero), "unlock/border"));
    hero.owned = true;
    EXPECT_THAT(ReadPart(Show(hero), BUTTON), testing::HasSubstr("Yours"));
    EXPECT_TRUE(IsPartShown(Show(hero), "unlock/border"));
    hero.soldout = true;
    EXPECT_THAT(ReadPart(Show(hero), BUTTON), testing::HasSubstr("Sold out"));
    EXPECT_TRUE(IsPartShown(Show(hero), "locked"));

    const StoreItemModel coins = Make(StoreItemType::Currency_Explore, CurrencyType::COIN);
    EXPECT_EQ(ReadPart(Show(coins, {{.purchaseLimit = 5}}), "unlock/times"), "3 / 5");
    EXPECT_THAT(ReadPart(Show(coins, {{.purchaseLimit = 5, .condition = "Win!"}}), BUTTON),
                testing::HasSubstr("Locked"));
    EXPECT_EQ(ReadPart(Show(coins, {{.purchaseLimit = 5, .condition = "Win!"}}), "unlock/desc"), "Win!");
}

TEST(ShelfGridTest, EachRowIsFilled) {
    const std::vector<std::vector<int>> rows{{}, {1}, {2}, {3}, {2, 2}, {3, 2}, {3, 3}, {3, 2, 2}, {3, 3, 2}};
    for (int count = 0; count < int(rows.size()); ++count) {
        int item = 0;
        for (const int inRow : rows[size_t(count)])
            for (int i = 0; i < inRow; ++i)
                EXPECT_EQ(ShelfGrid::CountInRowOf(item++, count), inRow) << item << " of " << count;
        EXPECT_EQ(item, count);
    }
}

// A shelf that is empty for good goes; and nobody orders more than there is.
TEST_F(StoreCellsTest, TheGardenerSellsWhatHeHas) {
    player<ItemStoreController>().GetOffers(Shop::Gacha).front()->soldout = true;
    player<Wallet>().EarnCurrency(CurrencyType::GEM, 1000, true);
    const CustomDouble gems = Has(CurrencyType::GEM);
    PageManager::OpenPage(PagePaths::GachaShop, UiParams());
    engine::Node* shop = GetPage(PagePaths::GachaShop);
    ASSERT_TRUE(shop);
    EXPECT_FALSE(TransformExtension::FindDeepChild(*shop, "content_1")->IsActive());
    engine::Node* shelf = TransformExtension::FindDeepChild(*shop, "content_2");
    ASSERT_TRUE(shelf && shelf->IsActive());
    engine::Node* serum = TransformExtension::FindDeepChild(*shelf, "item_0");
    ASSERT_TRUE(serum);
    EXPECT_EQ(ReadPart(*serum, "unlock/times"), "3 / 3");

    engine::PointerInput::Click(*serum->Find("button/PriceContent"));
    engine::Node* order = GetPage(PagePaths::GachaShopPurchase);
    ASSERT_TRUE(order);
    constexpr const char* LIMIT = "frame/content/widget/tip";
    EXPECT_FALSE(IsPartShown(*order, LIMIT));
    for (int press = 0; press < 5; ++press)
        engine::PointerInput::Click(*order->Find("frame/content/widget/plusBtn"));
    EXPECT_EQ(ReadPart(*order, "frame/content/widget/num"), "3");
    EXPECT_TRUE(IsPartShown(*order, LIMIT));

    engine::PointerInput::Click(*order->Find("frame/content/buyBtn/PriceContent"));
    EXPECT_FALSE(GetPage(PagePaths::GachaShopPurchase));
    EXPECT_EQ(gems - Has(CurrencyType::GEM), 120);
    EXPECT_EQ(Has(CurrencyType::ENERGY_SERUM), 3);
    EXPECT_TRUE(IsPartShown(*serum, "locked"));
}

}  // namespace
}  // namespace game
