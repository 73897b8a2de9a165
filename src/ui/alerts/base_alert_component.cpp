#include "ui/alerts/base_alert_component.h"

#include "engine/base/log.h"

namespace game {

void BaseAlertComponent::UpdateContents(std::shared_ptr<BaseAlertComModel> newModel) {
    model = std::move(newModel);
    SetupListeners();
    UpdateContents();
}

void BaseAlertComponent::LogWrongModel() const {
    engine::LogError(fmt::format("{} has no model, or that of another alert", GetNode().GetPath()));
}

void BaseAlertComponent::LogMissingPart(const char* path) const {
    engine::LogWarning(fmt::format("{} has no {}", GetNode().GetPath(), path));
}

}  // namespace game
