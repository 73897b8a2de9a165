#include "app/texts.h"
#include "engine/scene/component_type.h"
#include "player/currency_type.h"
#include "store/lottery_controller.h"
#include "store/page_paths.h"
#include "store/views/gacha_rule_desc.h"
#include "ui/alerts/alert_tag_identifies.h"
#include "ui/alerts/base_alert.h"
#include "ui/base_page.h"
#include "ui/buttons/common_button.h"
#include "ui/currencies/currency_bar.h"
#include "ui/page_manager.h"
#include "ui/tabs/tab_bar.h"

namespace game {
namespace {

constexpr const char *GACHA_TABS = "content/content/tabview/TabBarViewController",
                     *SHOP = "content/content/Shop/btn", *GACHA_RULES = "content/content/rule";

}  // namespace

// One gacha: what one draw and what ten cost.
class GachaContentView : public BaseView {
  public:
    int32_t gachaId = 1;

    void OnActivate() override {
        BaseView::OnActivate();
        Listen<&GachaContentView::UpdateContents>(MessageType::View_Select_Language);
        for (const Draw& draw : DRAWS)
            BindClick(draw.button, [id = gachaId, count = draw.count] {
                player<LotteryController>().CollectGachaRewards(id, count);
            });
        UpdateContents();
    }

  private:
    struct Draw {
        const char *button, *title;
        int32_t count;
    };
    static constexpr Draw DRAWS[] = {{"btns/drawOne", "gacha.btn.drawOne", 1},
                                     {"btns/drawTen", "gacha.btn.drawTen", 10}};

    void UpdateContents() {
        for (const Draw& draw : DRAWS)
            if (auto* button = GetNode().Find<CommonButton>(draw.button)) {
                button->SetTitle(GetText(draw.title), 30, false);
                button->SetPrice(LotteryController::GetGachaPrice(gachaId, draw.count), "FFFFFFFF",
                                 "EE6E24FF");
            }
    }
};

// The two gachas, one a tab, their shop and their rules.
class GachaPage : public BaseClosablePage {
  public:
    std::string GetPagePath() const override { return PagePaths::Gacha; }
    void ClosePage() override { PageManager::ClosePage(PagePaths::Gacha); }

    void SetParams(const UiParams& uiParams) override {
        BaseClosablePage::SetParams(uiParams);
        m_gachaId = 1;
        if (TabBar* bar = GetTabBar()) bar->Choose(0);
    }
    void OnActivate() override {
        BaseClosablePage::OnActivate();
        Listen<&GachaPage::ClosePage>(MessageType::View_HomeMap_Clicked, MessageType::View_LevelMap_Clicked);
        if (TabBar* bar = GetTabBar()) Listen<&GachaPage::OnTabBarSelect>(bar->onSelect());
        BindClick(SHOP, [] { PageManager::OpenPage(PagePaths::GachaShop, UiParams()); });
        BindClick(GACHA_RULES, [this] {
            BaseAlert::ShowAlert(GachaRuleDesc::GenAlertPageModel(m_gachaId), AlertTagIdentifies::GACHA_RULE);
        });
    }
    void OnStart() override {
        if (auto* bar = FindPart<CurrencyBar>("CurrencyBar"))
            bar->Show({CurrencyType::ENERGY_ESSENCE, CurrencyType::ENERGY_SERUM});
    }

  private:
    TabBar* GetTabBar() {
        auto* tabs = FindPart<TabBarViewController>(GACHA_TABS);
        return tabs ? tabs->tabBar() : nullptr;
    }
    void OnTabBarSelect(TabBar& bar, TabBarItem& chosen) { m_gachaId = int32_t(bar.IndexOf(chosen)) + 1; }

    int32_t m_gachaId = 1;  // of the chosen tab
};

static const engine::RegisterComponent s_gachaContentView =
    engine::ComponentFields<GachaContentView>("GachaContentView").Field("gacha", &GachaContentView::gachaId);
static const engine::RegisterComponent s_gachaPage = engine::ComponentFields<GachaPage>("GachaPage");

}  // namespace game
