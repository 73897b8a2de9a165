#include "engine/ui/slider.h"

#include "engine/input/pointer.h"
#include "engine/scene/component_type.h"
#include "engine/ui/canvas.h"

namespace engine {
namespace {

constexpr float SMALLEST_HANDLE = 0.06f;  // a share of the track: there must be something left to hold

// How far along its node a finger is, from 0 to 1.
std::optional<float> GetShare(const Node& track, SliderDirection direction, Vec2 screenPoint) {
    const std::optional<Vec2> point = ScreenToLocal(track, screenPoint);
    const Rect rect = track.GetRect();
    if (!point || rect.width <= 0 || rect.height <= 0) return {};
    const float share = direction == SliderDirection::LeftToRight ? (point->x - rect.x) / rect.width
                                                                  : (point->y - rect.y) / rect.height;
    return std::clamp(share, 0.0f, 1.0f);
}

void StretchAlong(Node& part, SliderDirection direction, float from, float to) {
    if (direction == SliderDirection::LeftToRight)
        part.SetAnchors({from, part.GetAnchorMin().y}, {to, part.GetAnchorMax().y});
    else
        part.SetAnchors({part.GetAnchorMin().x, from}, {part.GetAnchorMax().x, to});
}

}  // namespace

void Slider::SetValue(float value) {
    value = std::clamp(m_isWhole ? std::round(value) : value, m_min, std::max(m_min, m_max));
    if (m_value == value) return;
    m_value = value;
    PlaceParts();
    m_onValueChanged.Invoke(value);
}

void Slider::SetEnds(float min, float max) {
    m_min = min;
    m_max = max;
    SetValue(m_value);  // it may lie outside now
    PlaceParts();
}

void Slider::SetFill(Ref<Node> fill) {
    m_fill = fill;
    PlaceParts();
}

void Slider::SetHandle(Ref<Node> handle) {
    m_handle = handle;
    PlaceParts();
}

void Slider::PlaceParts() {
    const float share = m_max > m_min ? (m_value - m_min) / (m_max - m_min) : 0;
    if (m_fill) StretchAlong(*m_fill, m_direction, 0, share);
    if (m_handle) StretchAlong(*m_handle, m_direction, share, share);
}

void Slider::OnPointerDown(PointerEvent& event) {
    Selectable::OnPointerDown(event);
    FollowFinger(event);
}

void Slider::OnDrag(PointerEvent& event) { FollowFinger(event); }

void Slider::FollowFinger(const PointerEvent& event) {
    if (!IsInteractable()) return;
    if (const auto share = GetShare(GetNode(), m_direction, event.position))
        SetValue(m_min + *share * (m_max - m_min));
}

void Scrollbar::SetValue(float value) {
    value = std::clamp(value, 0.0f, 1.0f);
    if (m_value == value) return;
    m_value = value;
    PlaceHandle();
    m_onValueChanged.Invoke(value);
}

void Scrollbar::SetSize(float size) {
    size = std::clamp(size, SMALLEST_HANDLE, 1.0f);
    if (m_size == size) return;
    m_size = size;
    PlaceHandle();
}

void Scrollbar::SetHandle(Ref<Node> handle) {
    m_handle = handle;
    PlaceHandle();
}

void Scrollbar::PlaceHandle() {
    const float start = m_value * (1 - m_size);
    if (m_handle) StretchAlong(*m_handle, m_direction, start, start + m_size);
}

void Scrollbar::OnPointerDown(PointerEvent& event) {
    Selectable::OnPointerDown(event);
    FollowFinger(event);
}

void Scrollbar::OnDrag(PointerEvent& event) { FollowFinger(event); }

void Scrollbar::FollowFinger(const PointerEvent& event) {
    if (!IsInteractable() || m_size >= 1) return;
    if (const auto share = GetShare(GetNode(), m_direction, event.position))
        SetValue((*share - m_size / 2) / (1 - m_size));
}

static const std::vector<std::pair<std::string_view, SliderDirection>> DIRECTIONS = {
    {"right", SliderDirection::LeftToRight}, {"up", SliderDirection::BottomToTop}};
static const RegisterComponent s_slider = ComponentFields<Slider, Selectable>("Slider")
                                              .Field("min", &Slider::SetMinValue)
                                              .Field("max", &Slider::SetMaxValue)
                                              .Field("whole", &Slider::SetWholeNumbers)
                                              .Field("direction", &Slider::SetDirection, DIRECTIONS)
                                              .Field("fill", &Slider::SetFill)
                                              .Field("handle", &Slider::SetHandle)
                                              .Field("value", &Slider::SetValue);
static const RegisterComponent s_scrollbar = ComponentFields<Scrollbar, Selectable>("Scrollbar")
                                                 .Field("direction", &Scrollbar::SetDirection, DIRECTIONS)
                                                 .Field("handle", &Scrollbar::SetHandle);

}  // namespace engine
