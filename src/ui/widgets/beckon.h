#pragma once
#include "engine/base/geometry.h"
#include "engine/scene/tween.h"
#include "ui/base_component.h"

namespace game {

// Draws the eye to what waits for the player: every few seconds it shakes with impatience.
class Beckon : public BaseComponent {
  public:
    float pause = 1.6f;  // seconds

    void OnActivate() override;
    void OnDeactivate() override;

  private:
    engine::Vec2 m_size;
    engine::TweenHandle m_shake;
};

}  // namespace game
