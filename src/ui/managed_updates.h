#pragma once
#include <string_view>
#include <vector>

#include "app/component_singleton.h"
#include "ui/base_component.h"

namespace game {

// Receives the three frame hooks below for as long as it is active.
class ManagedUpdatesComponent : public BaseComponent {
  public:
    void OnActivate() override;

    virtual void UpdateMe() {}
    virtual void FixedStepMe() {}
    virtual void LateFrameMe() {}
};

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

}  // namespace game
