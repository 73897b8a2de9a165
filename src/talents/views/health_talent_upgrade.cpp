#include "app/texts.h"
#include "engine/scene/component_type.h"
#include "player/currency_type.h"
#include "talents/views/talent_alerts.h"
#include "talents/views/talent_offer_view.h"
#include "ui/alerts/alert_tag_identifies.h"
#include "ui/alerts/base_alert.h"
#include "ui/alerts/base_alert_component.h"
#include "ui/currencies/currency_bar.h"

namespace game {
namespace {

struct HealthTalentUpgradeAlertModel : BaseAlertComModel {
    int32_t techId = 0;
};

}  // namespace

// Where the player learns a talent, in a pop-up.
class HealthTalentUpgrade : public BaseAlertComponent {
  public:
    void UpdateContents() override {
        const auto shown = GetModel<HealthTalentUpgradeAlertModel>();
        auto* const offer = FindPart<TalentOfferView>("content");
        if (shown && offer) offer->Show(shown->techId);
    }
};

std::vector<int32_t> GetTalentCurrencies() {
    return {CurrencyType::ORDINARY_TECH, CurrencyType::SENIOR_TECH};
}

// None that the player doesn't know yet.
void ShowTalentCurrencies(AlertPageModel& alert) {
    alert.hasCurrencyBar = !CurrencyBar::ChooseKnown(GetTalentCurrencies()).normalTypes.empty();
    alert.boarderCallback = [](engine::Node& boarder) {
        CurrencyBar::ShowAbove(boarder, GetTalentCurrencies());
    };
}

void OpenHealthTalentUpgrade(int32_t techId) {
    const auto shown = std::make_shared<HealthTalentUpgradeAlertModel>();
    shown->techId = techId;
    AlertPageModel alert{.title = GetText("health.talent.upgrade.title"), .range = {0, -70, 690, 800}};
    alert.bundleName = "ab_ui.ab";
    alert.templateName = "HealthTalentUpgrade";
    alert.model = shown;
    ShowTalentCurrencies(alert);
    BaseAlert::ShowAlert(alert, AlertTagIdentifies::HEALTH_TALENT_UPGRADE);
}

static const engine::RegisterComponent s_healthTalentUpgrade =
    engine::ComponentFields<HealthTalentUpgrade>("HealthTalentUpgrade");

}  // namespace game
