#include <array>

#include "app/identifies.h"
#include "app/texts.h"
#include "engine/scene/component_type.h"
#include "engine/ui/text.h"
#include "home/door.h"
#include "levelmap/stage_progress.h"
#include "player/currency_type.h"
#include "player/feature_gates.h"
#include "proto/store_config.pb.h"
#include "storage/column.h"
#include "storage/config_access.h"
#include "store/page_paths.h"
#include "ui/base_page.h"
#include "ui/currencies/currency_bar.h"
#include "ui/page_manager.h"
#include "ui/tabs/tab_bar.h"

namespace game {
namespace {

constexpr const char* MARKET_TABS = "content/ScrollTabBarViewController";

// A tab: who may see it, what is paid there, and the hint at better offers. They stand as in MarketTab.
struct Tab {
    bool (FeatureGates::*isOpen)() const;
    int32_t currency;
    const char* title;
    int32_t tipShop = 0;  // in PBShopConfig
    const char* tip = "";
};
constexpr std::array<Tab, 7> MARKET{
    {{&FeatureGates::IsFunctionOpen_Gear, CurrencyType::COIN, "market.tab.gear", 201, "market.gear.tip."},
     {&FeatureGates::IsFunctionOpen_Hero, CurrencyType::FitStone, "market.tab.hero"},
     {&FeatureGates::IsFunctionOpen_RuneMine, CurrencyType::RuneFragmment, "market.tab.rune"},
     {&FeatureGates::IsFunctionOpen_Market, CurrencyType::SkinVoucher, "market.tab.skin"},
     {&FeatureGates::IsFunctionOpen_Tournament, CurrencyType::GLORY, "market.tab.glory", 301,
      "market.pvp.tip."},
     {&FeatureGates::IsFunctionOpen_Guild, CurrencyType::GUILD_PERSON_POINT, "market.tab.guild"},
     {&FeatureGates::IsFunctionOpen_Adventure, CurrencyType::ADVENTURE, "market.tab.explore"}}};

// What the player has to win for better offers; nothing when he has all of it.
std::string GetShopTip(const Tab& tab) {
    const auto* shop = tab.tipShop ? GetConfig<Torvane::Game::PBShopConfig>(tab.tipShop) : nullptr;
    if (!shop) return "";
    const Column stages(shop->shoptips());
    for (int i = 0; i < stages.Count(); ++i)
        if (!player<StageProgress>().IsStagePassed(stages.Get(i)))
            return GetText(tab.tip + std::to_string(i + 1));
    return "";
}

}  // namespace

// All shops of the game under one roof: gear, heroes, runes, skins, and what glory, the guild and journeys
// can buy.
class MarketPage : public BaseClosablePage {
  public:
    std::string GetPagePath() const override { return PagePaths::Market; }
    void ClosePage() override { PageManager::ClosePage(PagePaths::Market); }

    void OnActivate() override {
        BaseClosablePage::OnActivate();
        Listen<&MarketPage::UpdateTabContents>(MessageType::Model_User_LevelUp);
        if (TabBar* bar = GetTabBar()) Listen<&MarketPage::OnTabBarSelect>(bar->onSelect());
    }

    void SetParams(const UiParams& uiParams) override {
        BaseClosablePage::SetParams(uiParams);
        m_index = size_t(uiParams.Get<int>(Identifies::MAKET_TAB_INDEX));
        if (m_isStarted) SelectTab();
    }
    void OnStart() override {
        m_isStarted = true;
        SelectTab();
    }

  private:
    TabBar* GetTabBar() {
        auto* tabs = FindPart<TabBarViewController>(MARKET_TABS);
        return tabs ? tabs->tabBar() : nullptr;
    }

    void SelectTab() {
        UpdateTabContents();
        if (TabBar* bar = GetTabBar()) bar->Choose(m_index);
    }

    void UpdateTabContents() {
        TabBar* bar = GetTabBar();
        if (!bar) return;
        for (size_t i = 0; i < bar->tabBarItems().size() && i < MARKET.size(); ++i)
            bar->tabBarItems()[i]->GetNode().SetActive((player<FeatureGates>().*MARKET[i].isOpen)());
    }

    void OnTabBarSelect(TabBar& bar, TabBarItem& item) {
        const size_t index = bar.IndexOf(item);
        m_index = index < MARKET.size() ? index : 0;
        const Tab& tab = MARKET[m_index];
        SetText("content/ribbon/Text", GetText(tab.title));
        SetText(std::string(MARKET_TABS) + "/desc", GetShopTip(tab));
        if (auto* currencies = FindPart<CurrencyBar>("CurrencyBar"))
            currencies->Show({CurrencyType::GEM, tab.currency});
    }

    size_t m_index = 0;
    bool m_isStarted = false;
};

static const engine::RegisterComponent s_marketPage = engine::ComponentFields<MarketPage>("MarketPage");
static const Door s_market(Place::Market,
                           [](const ItemMap& params) { PageManager::OpenPage(PagePaths::Market, params); });

}  // namespace game
