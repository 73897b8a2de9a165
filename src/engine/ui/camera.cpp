#include "engine/ui/camera.h"

#include "engine/scene/component_type.h"
#include "engine/ui/screen.h"

namespace engine {
namespace {

std::vector<Camera*> s_cameras;

}  // namespace

std::vector<Camera*> Camera::GetAll() {
    std::vector<Camera*> sorted = s_cameras;
    std::sort(sorted.begin(), sorted.end(),
              [](const Camera* a, const Camera* b) { return a->m_order < b->m_order; });
    return sorted;
}

void Camera::OnActivate() { s_cameras.push_back(this); }
void Camera::OnDeactivate() { std::erase(s_cameras, this); }

void Camera::MarkChanged() const {
    if (IsActive()) GetNode().MarkChanged();
}

void Camera::SetSize(float halfHeight) {
    m_size = halfHeight;
    MarkChanged();
}
void Camera::SetOrder(int order) {
    m_order = order;
    MarkChanged();
}
void Camera::SetLayers(uint32_t mask) {
    if (m_layers == mask) return;
    m_layers = mask;
    MarkChanged();
}
void Camera::SetClear(CameraClear clear, Color color) {
    m_clear = clear;
    m_clearColor = color;
    MarkChanged();
}

float Camera::GetPixelsPerUnit() const { return m_size > 0 ? Screen::GetSize().y / (2 * m_size) : 1; }

Transform2 Camera::GetWorldToScreen() const {
    const float scale = GetPixelsPerUnit();
    const Vec2 offset = Screen::GetSize() / 2 - GetNode().GetWorldPosition() * scale;
    return {scale, 0, 0, scale, offset.x, offset.y};
}

static const RegisterComponent s_camera =
    ComponentFields<Camera>("Camera").Field("size", &Camera::SetSize).Field("order", &Camera::SetOrder);

}  // namespace engine
