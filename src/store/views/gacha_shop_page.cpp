#include <algorithm>
#include <cmath>
#include <vector>

#include "app/texts.h"
#include "assets/item_icons.h"
#include "engine/scene/component_type.h"
#include "engine/ui/layouts.h"
#include "engine/ui/text.h"
#include "player/currency_type.h"
#include "proto/store_config.pb.h"
#include "storage/config_access.h"
#include "store/item_store_controller.h"
#include "store/page_paths.h"
#include "store/store_purchases.h"
#include "store/views/gacha_shop_cells.h"
#include "ui/base_page.h"
#include "ui/buttons/common_button.h"
#include "ui/currencies/currency_bar.h"
#include "ui/icons/item_star_icon_with_background_view.h"
#include "ui/page_manager.h"
#include "ui/pager/page_container_view.h"
#include "ui/tabs/tab_bar.h"
#include "ui/widgets/cell_row.h"

namespace game {
namespace {

using Torvane::Game::PBGachaShopConfig;

constexpr const char* SHOP_TABS = "content/ScrollTabBarViewController";
constexpr float LOWEST_CELL = 320, HIGHEST_CELL = 600;
// What an offer's icon leaves to the texts and the button.
constexpr engine::Vec2 ICON_MARGINS{36, 200};
constexpr float ICON_SIZE = 122, LARGEST_ICON = 1.9f;

}  // namespace

// One offer of a shelf.
class GachaStoreItemCellView : public BaseComponent {
  public:
    void UpdateContent(const GachaStoreItemCellViewModel& offer) {
        const bool isSoldOut = offer.model.soldout;
        ShowPart("locked", isSoldOut);
        ShowPart("unlock", !isSoldOut);
        if (!isSoldOut) UpdateContent_Currency(offer);
        auto* button = GetNode().Find<CommonButton>("button");
        if (!button) return;
        button->Init({.isAvailable = !isSoldOut, .isGreenBackgound = true});
        button->OnClick().RemoveAll();
        if (isSoldOut) return button->SetLabel(GetText("shop.state.soldout"));
        button->SetPrice(offer.priceModel, "FFFFFFFF", "EE6E24FF");
        button->OnClick().Add([offer] {
            UiParams params;
            params.Set("ItemModel", offer);
            PageManager::OpenPage(PagePaths::GachaShopPurchase, params);
        });
    }

    void OnResize() override {
        const engine::Vec2 room = GetNode().GetSize() - ICON_MARGINS;
        if (engine::Node* icon = GetNode().Find("unlock/icon"))
            icon->SetScale(std::clamp(std::min(room.x, room.y) / ICON_SIZE, 1.0f, LARGEST_ICON));
    }

  private:
    void UpdateContent_Currency(const GachaStoreItemCellViewModel& offer) {
        SetText("unlock/name", ItemIcons::GetCurrencyName(offer.model.itemID));
        SetText("unlock/times", offer.purchaseLimit < 1
                                    ? ""
                                    : fmt::format("{} / {}", offer.model.purchaseTimes, offer.purchaseLimit));
        auto* icon = GetNode().Find<ItemStarIconWithBackgroundView>("unlock/icon");
        if (!icon) return;
        if (!icon->IsInited()) icon->Init({122, 122, 24, 24, 5, 17});
        const auto item =
            ItemIcons::GenerateItemStarIcon_Currency(offer.model.itemID, offer.model.commondityNum);
        ItemStarIconWithBackgroundView::InteractiveEvent(item, *icon);
        icon->UpdateContents(item);
    }
};

// One shelf, page by page.
class GachaShopContentView : public BaseView {
  public:
    void UpdateContent(int32_t shelfId) {
        m_pageCount = shelfId < 3 ? 6 : 4;
        SetupViewModels(shelfId);
        auto* pages = GetNode().Find<PageContainerView>("PageContainer");
        if (!pages) return;
        const bool hasPages = int(m_itemModels.size()) > m_pageCount;
        if (engine::Node* pager = pages->GetNode().Find("Root/Pages")) pager->SetActive(hasPages);
        if (hasPages) {
            if (!m_isPagerReady) pages->Init();
            m_isPagerReady = true;
            pages->ReloadPages({.totalDataCount = int(m_itemModels.size()),
                                .dataInOnePage = m_pageCount,
                                .numInOnePage = 5,
                                .selectedColor = "#FFD45AFF",
                                .unselectedColor = "#C3CDFAFF",
                                .onPageChanged = [this](const PageNumberModel& page) {
                                    m_pageIndex = page.pageNum - 1;
                                    ShowPage();
                                }});
        }
        ShowPage();
    }
    // The screen may change its shape while somebody shops.
    void OnLateFrame() override {
        if (m_pageCount > 0 && m_height != GetNode().GetHeight()) ShowPage();
    }

  private:
    void SetupViewModels(int32_t shelfId) {
        m_itemModels.clear();
        for (const auto& offer : player<ItemStoreController>().GetOffers(Shop::Gacha)) {
            const auto* row = GetConfig<PBGachaShopConfig>(offer->packageID);
            if (row && row->shelf() == shelfId)
                m_itemModels.push_back({*offer, row->purchaselimit(), StorePurchases::GetPrice(*offer)});
        }
    }
    void ShowPage() {
        const auto first = std::min(size_t(m_pageIndex) * size_t(m_pageCount), m_itemModels.size());
        const auto last = std::min(first + size_t(m_pageCount), m_itemModels.size());
        engine::Node* grid = GetNode().Find("PageContainer/Root/Contents/Grid");
        if (!grid) return;
        m_height = GetNode().GetHeight();
        SizeCells(*grid, int(last - first));
        ShowCells<GachaStoreItemCellView>(
            *grid, "GachaStoreItemCell",
            std::vector(m_itemModels.begin() + long(first), m_itemModels.begin() + long(last)));
    }
    // Two rows fill the shelf, above the pager if there is one.
    void SizeCells(engine::Node& grid, int count) const {
        const engine::Node* pager = GetNode().Find("PageContainer/Root/Pages");
        grid.SetOffsetMin({0, pager && pager->IsActive() ? pager->GetHeight() + 10 : 0});
        auto* layout = grid.Get<engine::GridLayout>();
        if (!layout) return;
        const int columns = m_pageCount < 6 || count <= 4 ? 2 : 3;
        const engine::Vec2 space = layout->GetSpacing(), room = grid.GetSize();
        layout->SetColumns(columns);
        layout->SetCellSize({std::floor((room.x + space.x) / float(columns) - space.x),
                             std::clamp((room.y + space.y) / 2 - space.y, LOWEST_CELL, HIGHEST_CELL)});
    }

    std::vector<GachaStoreItemCellViewModel> m_itemModels;
    int m_pageCount = 0;  // offers on a page
    int m_pageIndex = 0;
    float m_height = 0;  // of the shelf that the cells were made for
    bool m_isPagerReady = false;
};

// The gacha's shop: three shelves of currencies for other currencies.
class GachaShopPage : public BaseClosablePage {
  public:
    std::string GetPagePath() const override { return PagePaths::GachaShop; }
    void ClosePage() override { PageManager::ClosePage(PagePaths::GachaShop); }

    void SetParams(const UiParams& uiParams) override {
        BaseClosablePage::SetParams(uiParams);
        UpdateTabContents();
    }
    void OnActivate() override {
        BaseClosablePage::OnActivate();
        Listen<&GachaShopPage::RefreshContent>(MessageType::Shop_BuyItemSuccess, MessageType::Day_Changed);
        if (TabBar* bar = GetTabBar()) Listen<&GachaShopPage::OnTabBarSelect>(bar->onSelect());
    }
    void OnStart() override {
        if (auto* bar = FindPart<CurrencyBar>("CurrencyBar"))
            bar->Show({CurrencyType::GEM, CurrencyType::COIN});
    }

  private:
    TabBar* GetTabBar() {
        auto* tabs = FindPart<ScrollTabBarViewController>(SHOP_TABS);
        return tabs ? tabs->tabBar() : nullptr;
    }

    // What is sold once and for all has its own shelf, which goes when it is empty.
    static bool IsFirstShelfOpen() {
        return std::ranges::any_of(player<ItemStoreController>().GetOffers(Shop::Gacha),
                                   [](const auto& offer) {
                                       const auto* row = GetConfig<PBGachaShopConfig>(offer->packageID);
                                       return row && row->shelf() == 1 && !offer->soldout;
                                   });
    }
    void UpdateTabContents() {
        TabBar* bar = GetTabBar();
        if (!bar || bar->tabBarItems().size() < 2) return;
        const bool isOpen = IsFirstShelfOpen();
        bar->tabBarItems()[0]->GetNode().SetActive(isOpen);
        bar->Choose(isOpen ? 0 : 1);
    }

    void OnTabBarSelect(TabBar& bar, TabBarItem& chosen) {
        m_tabIndex = int(bar.IndexOf(chosen));
        SetText(fmt::format("{}/top/subtitle", SHOP_TABS),
                GetText(fmt::format("gachaShop.subtitle.{}", m_tabIndex + 1)));
        RefreshContent();
    }
    void RefreshContent() {
        const int shelf = m_tabIndex + 1;
        if (auto* view = FindPart<GachaShopContentView>(
                fmt::format("{0}/Contents/content_{1}/store{1}", SHOP_TABS, shelf)))
            view->UpdateContent(shelf);
    }

    int m_tabIndex = 0;
};

static const engine::RegisterComponent s_gachaStoreItemCellView =
    engine::ComponentFields<GachaStoreItemCellView>("GachaStoreItemCellView");
static const engine::RegisterComponent s_gachaShopContentView =
    engine::ComponentFields<GachaShopContentView>("GachaShopContentView");
static const engine::RegisterComponent s_gachaShopPage =
    engine::ComponentFields<GachaShopPage>("GachaShopPage");

}  // namespace game
