#include "ui/widgets/wheel_picker.h"

#include <algorithm>
#include <cmath>

#include "engine/input/pointer.h"
#include "engine/scene/component_type.h"
#include "engine/scene/engine.h"
#include "engine/scene/template.h"
#include "engine/ui/canvas.h"
#include "engine/ui/text.h"

namespace game {
namespace {

constexpr float TURN_SECONDS = 0.35f;
constexpr float ROLLS_ON = 0.25f;        // seconds at the speed with which the finger left it
constexpr float SPEED_FOLLOWS = 12;      // per second
constexpr float BEYOND_THE_ENDS = 0.4f;  // rows that it gives way

}  // namespace

void WheelPicker::Show(int count, Fill fill) {
    m_count = count;
    m_fill = std::move(fill);
    m_selected = std::clamp(m_selected, count > 0 ? 0 : NONE, count - 1);
    m_place = std::clamp(m_place, 0.0f, float(std::max(count - 1, 0)));
    Redraw();
}

void WheelPicker::Show(const std::vector<std::string>& texts) {
    Show(int(texts.size()), [texts](engine::Node& shown, int index) {
        if (auto* text = shown.Get<engine::Text>()) text->SetText(texts[size_t(index)]);
    });
}

void WheelPicker::Redraw() {
    for (Row& shown : m_rows) shown.index = NONE;
    PlaceRows();
}

void WheelPicker::ScrollTo(int index, bool isAnimated) {
    m_turning.Stop();
    if (m_count == 0) return;
    m_selected = std::clamp(index, 0, m_count - 1);
    if (!isAnimated) return Turn(float(m_selected));
    m_turning = engine::Tween::Change<float>(
                    *this, [this] { return m_place; }, [this](float place) { Turn(place); },
                    float(m_selected), TURN_SECONDS)
                    .With(engine::Ease::OutCubic)
                    .Play();
}

void WheelPicker::Choose(float place) {
    const int before = m_selected;
    ScrollTo(int(std::lround(place)), true);
    if (m_selected != before) m_onSelect.Invoke(m_selected);
}

// ------------------------------------------------------------------------------------------------------ rows

float WheelPicker::GetRoom() const { return isSideways ? GetNode().GetWidth() : GetNode().GetHeight(); }

void WheelPicker::Turn(float place) {
    m_place = place;
    PlaceRows();
}

float WheelPicker::GetMiddle() const {
    if (!isFilled) return m_place;
    const float beside = (GetRoom() / length - 1) / 2;
    return std::min(std::max(m_place, beside), float(m_count - 1) - beside);
}

void WheelPicker::PlaceRows() {
    m_room = GetRoom();
    const float middle = GetMiddle();
    const float reach = m_room / 2 / length + 0.5f;
    const int first = std::max(0, int(std::ceil(middle - reach)));
    const int last = std::min(m_count - 1, int(std::floor(middle + reach)));
    for (Row& shown : m_rows)
        if (shown.index < first || shown.index > last) shown.index = NONE;
    for (int index = first; index <= last; ++index) {
        const Row& shown = TakeRow(index);
        if (!shown.node) return;
        const float way = (float(index) - middle) * length;
        shown.node->SetAnchoredPosition(isSideways ? engine::Vec2{way, 0} : engine::Vec2{0, -way});
        const float distance = std::abs(float(index) - m_place);
        shown.node->SetScale(std::lerp(1.0f, smallest, std::min(distance, 1.0f)));
    }
    for (const Row& shown : m_rows)
        if (shown.node) shown.node->SetActive(shown.index != NONE);
}

// The one that shows the index already, or one that is free.
WheelPicker::Row& WheelPicker::TakeRow(int index) {
    auto found = std::ranges::find(m_rows, index, &Row::index);
    if (found != m_rows.end()) return *found;
    found = std::ranges::find(m_rows, int(NONE), &Row::index);
    if (found == m_rows.end()) {
        engine::Node* const made = row ? row->Instantiate(&GetNode()) : nullptr;
        found = m_rows.insert(m_rows.end(), {.node = engine::Ref<engine::Node>(made)});
    }
    found->index = index;
    if (found->node && m_fill) m_fill(*found->node, index);
    return *found;
}

// ---------------------------------------------------------------------------------------------------- finger

float WheelPicker::GetFinger(engine::Vec2 screenPoint) const {
    const engine::Vec2 point = engine::ScreenToLocal(GetNode(), screenPoint).value_or(engine::Vec2{});
    const engine::Rect rect = GetNode().GetRect();
    return isSideways ? (point.x - rect.x - rect.width / 2) / length
                      : (rect.y + rect.height / 2 - point.y) / length;
}

void WheelPicker::OnBeginDrag(engine::PointerEvent& event) {
    m_turning.Stop();
    m_isDragging = true;
    m_placeAtPress = m_placeBefore = m_place;
    m_fingerAtPress = GetFinger(event.pressPosition);
    m_speed = 0;
}

void WheelPicker::OnDrag(engine::PointerEvent& event) {
    if (!m_isDragging || m_count == 0) return;
    const float place = m_placeAtPress + m_fingerAtPress - GetFinger(event.position);
    Turn(std::clamp(place, -BEYOND_THE_ENDS, float(m_count - 1) + BEYOND_THE_ENDS));
}

void WheelPicker::OnEndDrag(engine::PointerEvent&) {
    if (std::exchange(m_isDragging, false)) Choose(m_place + m_speed * ROLLS_ON);
}

void WheelPicker::OnPointerClick(engine::PointerEvent& event) {
    Choose(GetMiddle() + GetFinger(event.position));
}

void WheelPicker::OnLateFrame() {
    if (m_room != GetRoom()) PlaceRows();
    const float seconds = engine::Engine::Current().GetRealDeltaTime();
    if (!m_isDragging || seconds <= 0) return;
    const float speed = (m_place - m_placeBefore) / seconds;
    m_speed = std::lerp(m_speed, speed, std::min(SPEED_FOLLOWS * seconds, 1.0f));
    m_placeBefore = m_place;
}

static const engine::RegisterComponent s_wheelPicker = engine::ComponentFields<WheelPicker>("WheelPicker")
                                                           .Field("row", &WheelPicker::row)
                                                           .Field("length", &WheelPicker::length)
                                                           .Field("smallest", &WheelPicker::smallest)
                                                           .Field("sideways", &WheelPicker::isSideways)
                                                           .Field("filled", &WheelPicker::isFilled);

}  // namespace game
