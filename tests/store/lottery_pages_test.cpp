#include "engine/ui/slider.h"
#include "engine/ui/text.h"
#include "player/currency_type.h"
#include "player/wallet.h"
#include "store/fruit_machine_models.h"
#include "store/lottery_controller.h"
#include "store/page_paths.h"
#include "store/views/fruit_machine_content_view.h"
#include "tests/heroes/heroes_fixture.h"
#include "tests/ui/pages_fixture.h"
#include "ui/icons/item_icon_view.h"

namespace game {
namespace {

class LotteryPagesTest : public PagesFixture<HeroesFixture> {
  protected:
    LotteryPagesTest() {
        for (const char* name : {"PBFruitMachineConfig", "PBFruitMachineItemConfig", "PBGachaAwardConfig"})
            tables.Write(name, packer::ReadWhole(std::string("content/tables/") + name + ".csv"));
    }
    engine::Node* Rest(const char* path) {
        for (int frame = 0; frame < 3; ++frame) engine.Frame(0.02);
        BasePage* page = PageManager::GetPage(path);
        return page ? page->root() : nullptr;
    }
    void OwnMachine(int32_t id, int32_t points, int32_t draws) {
        auto machine = std::make_shared<FruitMachineModel>(id);
        machine->rewardPoints = points;
        machine->purchaseTime = draws;
        model().FruitMachineModels.push_back(machine);
        Keep();
    }
};

TEST_F(LotteryPagesTest, TheFruitMachinesOpenOnTheNewestAndTellWhatIsMissing) {
    model().FruitMachineModels.clear();
    OwnMachine(1, 0, 0);
    OwnMachine(2, 4, 1);
    PageManager::OpenPage(PagePaths::FruitMachine);
    const engine::Node* page = Rest(PagePaths::FruitMachine);
    ASSERT_TRUE(page);
    const engine::Node* tabs = page->Find("content/background/tabview/TabBarViewController");
    ASSERT_TRUE(tabs);
    EXPECT_TRUE(tabs->Find("TabBar/item_2")->IsActive());
    EXPECT_FALSE(tabs->Find("TabBar/item_3")->IsActive()) << "he doesn't have that one yet";
    EXPECT_FALSE(tabs->Find("Contents/content_1")->IsActive());
    const engine::Node* machine = tabs->Find("Contents/content_2");
    ASSERT_TRUE(machine->IsActive());
    EXPECT_EQ(machine->Find<engine::Text>("guarantee/Text")->GetText(), "4 / 10");
    EXPECT_FLOAT_EQ(machine->Find<engine::Slider>("guarantee/Slider")->GetValue(), 0.4f);
}

TEST_F(LotteryPagesTest, WhatIsDrawnVanishesFromItsOwnSlot) {
    model().FruitMachineModels.clear();
    OwnMachine(1, 0, 0);
    auto& slots = model().MachineItems[1];
    slots.clear();
    for (int32_t slot = 0; slot < 3; ++slot)
        slots.push_back(std::make_shared<FruitMachineItemModel>(1, slot, 101));
    Keep();
    PageManager::OpenPage(PagePaths::FruitMachine);
    const engine::Node* page = Rest(PagePaths::FruitMachine);
    ASSERT_TRUE(page);
    auto* machine = page->Find<FruitMachineContentView>(
        "content/background/tabview/TabBarViewController/Contents/content_1");
    ASSERT_TRUE(machine);
    machine->PlayUnlockItemAnimation(2);
    const auto* list = machine->GetNode().Find<CollectionView>("CollectionView");
    for (const int slot : {0, 2}) {
        const CollectionViewCell* cell = list->CellForItemAtIndexPath({.row = slot});
        ASSERT_TRUE(cell) << slot;
        EXPECT_EQ(cell->GetNode().Find("open/light")->IsActive(), slot == 2);
    }
}

TEST_F(LotteryPagesTest, AGachaShowsItsRarestFirstAndOffersAnotherDrawToThoseWhoCanPay) {
    const LotteryController::GachaRewards rewards{{{1, CurrencyType::COIN, 500}, 101, 1},
                                                  {{1, CurrencyType::SPEED_FRUIT, 7}, 115, 3},
                                                  {{1, CurrencyType::GEM, 40}, 110, 2}};
    for (const int32_t tokens : {0, 1}) {
        SCOPED_TRACE(tokens);
        player<Wallet>().EarnCurrency(CurrencyType::ENERGY_SERUM, tokens, true);
        UiParams params;
        params.Set("Rewards", rewards);
        params.Set("GachaId", 1);
        params.Set("Count", 1);
        PageManager::OpenPage(PagePaths::GachaReward, params);
        const engine::Node* page = Rest(PagePaths::GachaReward);
        ASSERT_TRUE(page);
        const engine::Node* items = page->Find("content/items");
        ASSERT_EQ(items->GetChildCount(), 3);
        EXPECT_EQ(items->GetChild(0)->Get<ItemIconView>()->IconView()->CurrencyText()->GetText(), "7");
        EXPECT_EQ(items->GetChild(1)->Get<ItemIconView>()->IconView()->CurrencyText()->GetText(), "40");
        EXPECT_EQ(page->Find("content/Bottom/Draw")->IsActive(), tokens == 1);
        PageManager::ClosePage(PagePaths::GachaReward);
        engine.Frame(0.02);
    }
}

}  // namespace
}  // namespace game
