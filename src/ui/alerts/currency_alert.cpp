#include "ui/alerts/currency_alert.h"

#include "engine/scene/component_type.h"
#include "engine/ui/text.h"
#include "ui/alerts/base_alert.h"
#include "ui/buttons/button_com.h"

namespace game {

void CurrencyAlert::OpenAlert(const std::string& title, CurrencyAlertModel alertModel,
                              const std::string& tag) {
    BaseAlert::ShowAlert(MakeStandardAlert(title, "ab_ui.ab", "CurrencyAlertCom",
                                           std::make_shared<CurrencyAlertModel>(std::move(alertModel))),
                         tag);
}

void CurrencyAlert::CloseAlert(const std::string& tag) { BaseAlert::CloseAlert(tag); }

void CurrencyAlert::UpdateContents() {
    const auto shown = GetModel<CurrencyAlertModel>();
    if (!shown) return;
    SetText("Content/desc", shown->desc);
    SetAction(FindPart<ButtonCom>("Content/bar/Button (1)"), shown->leftAction);
    SetAction(FindPart<ButtonCom>("Content/bar/Button (2)"), shown->rightAction);
}

static const engine::RegisterComponent s_currencyAlert =
    engine::ComponentFields<CurrencyAlert>("CurrencyAlert");

}  // namespace game
