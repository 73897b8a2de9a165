#include "app/texts.h"
#include "engine/scene/component_type.h"
#include "health/views/daily_health_alerts.h"
#include "player/currency_type.h"
#include "ui/alerts/base_alert.h"
#include "ui/alerts/base_alert_component.h"
#include "ui/currencies/currency_bar.h"

namespace game {

// The list of healthy habits in a pop-up of its own.
class HealthTask : public BaseAlertComponent {
  public:
    void UpdateContents() override {}
};

void OpenHealthTask() {
    AlertPageModel alert{.title = GetText("health.task.title"), .range = {0, 0, 690, 1000}};
    alert.bundleName = "ab_ui.ab";
    alert.templateName = "HealthTask";
    alert.hasCurrencyBar = true;
    alert.boarderCallback = [](engine::Node& boarder) {
        CurrencyBar::ShowAbove(boarder, {CurrencyType::GEM, CurrencyType::ENERGY});
    };
    BaseAlert::ShowAlert(alert, "HEALTH_QUESTS");
}

static const engine::RegisterComponent s_healthTask = engine::ComponentFields<HealthTask>("HealthTask");

}  // namespace game
