#include "ui/managed_updates.h"

#include "engine/base/log.h"
#include "engine/ui/text.h"
#include "ui/buttons/button_com.h"

namespace game {

engine::Node* BaseComponent::FindPart(std::string_view path) const {
    engine::Node* part = GetPartsRoot().Find(path);
    if (!part) LogMissingPart(path);
    return part;
}

void BaseComponent::SetText(std::string_view path, const std::string& text) {
    if (auto* part = GetPartsRoot().Find<engine::Text>(path)) part->SetText(text);
}

void BaseComponent::ShowPart(std::string_view path, bool isShown) {
    if (engine::Node* part = GetPartsRoot().Find(path)) part->SetActive(isShown);
}

void BaseComponent::BindClick(std::string_view path, const engine::Delegate<void()>& action) {
    auto* button = FindPart<ButtonCom>(path);
    if (!button) return;
    button->GetOnClick().RemoveAll();
    button->GetOnClick().Add(action);
}

void BaseComponent::LogMissingPart(std::string_view path) const {
    engine::LogWarning(fmt::format("{} has no {}", GetNode().GetPath(), path));
}

void ManagedUpdatesComponent::OnActivate() { ManagedUpdatesManager::Instance()->Subscribe(this); }

void ManagedUpdatesComponent::UnSubscribe() {
    if (ManagedUpdatesManager::HasInstance()) ManagedUpdatesManager::Instance()->UnSubscribe(this);
}

void ManagedUpdatesManager::Subscribe(ManagedUpdatesComponent* component) {
    if (std::find(m_behaviours.begin(), m_behaviours.end(), component) == m_behaviours.end())
        m_behaviours.push_back(component);
}

void ManagedUpdatesManager::UnSubscribe(ManagedUpdatesComponent* component) {
    std::erase(m_behaviours, component);
}

// The list may change under way: the length is read anew at every step.
void ManagedUpdatesManager::CallAll(void (ManagedUpdatesComponent::*hook)()) {
    for (size_t i = 0; i < m_behaviours.size(); ++i) (m_behaviours[i]->*hook)();
}

}  // namespace game
