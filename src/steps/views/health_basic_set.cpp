#include "app/texts.h"
#include "engine/scene/component_type.h"
#include "home/door.h"
#include "player/dialogs.h"
#include "player/feature_gates.h"
#include "ui/alerts/alert_tag_identifies.h"
#include "ui/alerts/base_alert.h"
#include "ui/alerts/base_alert_component.h"
#include "ui/buttons/button_com.h"
#include "ui/tabs/tab_bar.h"

namespace game {
namespace {

constexpr size_t TALENTS = 1;  // the place of their tab

}  // namespace

// Everything about the player's steps in one pop-up: who counts them, the talents that make more of them, and
// the body that takes them.
class HealthBasicSet : public BaseAlertComponent {
  public:
    void UpdateContents() override {
        auto* const tabs = FindPart<TabBarViewController>("content/TabBarViewController");
        TabBar* const bar = tabs ? tabs->tabBar() : nullptr;
        if (!bar) return;
        // In place of the tabs' own listener, which would let him in everywhere.
        bar->onSelect().RemoveAll();
        bar->onSelect().Add([tabs](TabBar& touched, TabBarItem& item) {
            if (CheckTabBarSelect(touched, item)) tabs->TabBarDidSelectItem(touched, item);
        });
        bar->tabColorState = TabBarColorState::Opacity;
        tabs->TabBarDidSelectItem(*bar, *bar->tabBarItems().front());
        SetAction(tabs->GetNode().Find<ButtonCom>("Contents/content_1/map"), [] {
            BaseAlert::CloseAlert(AlertTagIdentifies::HEALTH_BASIC_SET);
            Door::Enter(Place::HealthMap);
        });
    }

  private:
    static bool CheckTabBarSelect(TabBar& bar, const TabBarItem& item) {
        if (bar.IndexOf(item) != TALENTS || player<FeatureGates>().IsFunctionOpen_Talent()) return true;
        ShowTips("tips.function.open.olaf");
        return false;
    }
};

static const engine::RegisterComponent s_healthBasicSet =
    engine::ComponentFields<HealthBasicSet>("HealthBasicSet");

static const Door s_healthBasicSetDoor(Place::StepsAndBody, [] {
    AlertPageModel alert{.title = GetText("homemap.olaf.title"), .range = {0, 40, 690, 1000}};
    alert.bundleName = "ab_ui.ab";
    alert.templateName = "HealthBasicSet";
    alert.model = std::make_shared<BaseAlertComModel>();
    BaseAlert::ShowAlert(alert, AlertTagIdentifies::HEALTH_BASIC_SET);
});

}  // namespace game
