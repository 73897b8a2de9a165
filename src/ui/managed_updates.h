#pragma once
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

}  // namespace game
