#include "ui/inertia_move.h"

#include <cmath>

#include "engine/input/pointer.h"
#include "engine/scene/component_type.h"
#include "engine/scene/engine.h"

namespace game {

using engine::Vec2;

namespace {

constexpr float STANDSTILL = 0.0001f;

}  // namespace

void InertiaMove::OnBeginDrag(engine::PointerEvent& event) {
    m_dragging = true;
    if (camera) m_previousEventWorldPosition = camera->ScreenToWorld(event.position);
}

void InertiaMove::OnDrag(engine::PointerEvent& event) {
    if (!camera) return;
    const Vec2 finger = camera->ScreenToWorld(event.position);
    const Vec2 way = finger - m_previousEventWorldPosition;
    m_previousEventWorldPosition = finger;
    GetNode().SetWorldPosition(GetNode().GetWorldPosition() + way);
    const float seconds = engine::Engine::Current().GetRealDeltaTime();
    if (seconds > 0) velocity = way / seconds;
}

void InertiaMove::OnLateFrame() {
    if (m_dragging || velocity == Vec2{}) return;
    const float seconds = engine::Engine::Current().GetRealDeltaTime();
    velocity = velocity * std::pow(decelerationRate, seconds);
    if (std::abs(velocity.x) < STANDSTILL) velocity.x = 0;
    if (std::abs(velocity.y) < STANDSTILL) velocity.y = 0;
    GetNode().SetWorldPosition(GetNode().GetWorldPosition() + velocity * seconds);
}

static const engine::RegisterComponent s_inertiaMove =
    engine::ComponentFields<InertiaMove>("InertiaMove")
        .Field("camera", &InertiaMove::camera)
        .Field("horizontal", &InertiaMove::horizontal)
        .Field("vertical", &InertiaMove::vertical)
        .Field("elasticity", &InertiaMove::elasticity)
        .Field("decelerationRate", &InertiaMove::decelerationRate);

}  // namespace game
