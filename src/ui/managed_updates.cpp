#include "ui/managed_updates.h"

#include "app/component_singleton.h"

namespace game {

// Takes each frame hook once and hands it on to every subscribed component, in the order of their activation.
class ManagedUpdatesManager : public ComponentSingleton<ManagedUpdatesManager> {
  public:
    static constexpr std::string_view FULL_NAME = "ManagedUpdatesManager";

    ManagedUpdatesManager() { m_behaviours.reserve(50); }

    void Subscribe(ManagedUpdatesComponent* component);
    void UnSubscribe(ManagedUpdatesComponent* component);

    void OnFrame() override { CallAll(&ManagedUpdatesComponent::UpdateMe); }
    void OnFixedStep() override { CallAll(&ManagedUpdatesComponent::FixedStepMe); }
    void OnLateFrame() override { CallAll(&ManagedUpdatesComponent::LateFrameMe); }

  private:
    void CallAll(void (ManagedUpdatesComponent::*hook)());

    std::vector<ManagedUpdatesComponent*> m_behaviours;
};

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
