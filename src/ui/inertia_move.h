#pragma once
#include "engine/ui/camera.h"
#include "ui/base_component.h"

namespace game {

// Lets the player drag an element through the world; let go, it glides on and slows down.
class InertiaMove : public BaseComponent {
  public:
    engine::Ref<engine::Camera> camera;  // through which the finger is seen
    bool horizontal = true;              // this and the next have no effect yet
    bool vertical = true;
    engine::Vec2 velocity;  // in units a second
    float elasticity = 0.1f;
    float decelerationRate = 0.135f;  // what is left of the speed after a second

    void OnDragMayStart(engine::PointerEvent&) override { velocity = {}; }
    void OnBeginDrag(engine::PointerEvent& event) override;
    void OnDrag(engine::PointerEvent& event) override;
    void OnEndDrag(engine::PointerEvent&) override { m_dragging = false; }
    void OnLateFrame() override;

  private:
    bool m_dragging = false;
    engine::Vec2 m_previousEventWorldPosition;
};

}  // namespace game
