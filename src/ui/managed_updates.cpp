#include "ui/managed_updates.h"

namespace game {

// The manager is never created to leave it: when the app ends, it may be gone already.
void ManagedUpdatesComponent::OnActivate() {
    ManagedUpdatesManager::Instance()->Subscribe(this);
    UntilHidden([this] {
        if (ManagedUpdatesManager::HasInstance()) ManagedUpdatesManager::Instance()->UnSubscribe(this);
    });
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
