#pragma once
#include "engine/base/geometry.h"
#include "ui/managed_updates.h"

namespace game {

// A hand that taps on something, for as long as it is shown. It comes from where the screen has room for it.
class PointingHand : public ManagedUpdatesComponent {
  public:
    // On the screen, in pixels.
    void PointAt(const engine::Rect& target);
    void LateFrameMe() override;
};

}  // namespace game
