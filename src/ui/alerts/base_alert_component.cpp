#include "ui/alerts/base_alert_component.h"

#include "engine/base/log.h"
#include "engine/ui/text.h"
#include "ui/buttons/button_com.h"

namespace game {

void BaseAlertComponent::UpdateContents(std::shared_ptr<BaseAlertComModel> newModel) {
    model = std::move(newModel);
    SetupListeners();
    UpdateContents();
}

void BaseAlertComponent::SetAction(ButtonCom* button, const std::function<void()>& action) {
    if (!button || !action) return;
    button->GetOnClick().RemoveAll();
    button->GetOnClick().Add(action);
}

void BaseAlertComponent::SetLabel(ButtonCom* button, const std::string& text) {
    auto* label = button ? button->GetNode().Find<engine::Text>("Text") : nullptr;
    if (label) label->SetText(text);
}

void BaseAlertComponent::LogWrongModel() const {
    engine::LogError(fmt::format("{} has no model, or that of another alert", GetNode().GetPath()));
}

}  // namespace game
