/*
 * Moves a content node behind a view node: dragging places it directly, while the late frame lets
 * it spring back or glide on and then tells the scroll bars and listeners what changed. The
 * reckoning rests on two cached rectangles, m_viewBounds and m_contentBounds, both in the view's
 * space, so UpdateBounds has to run after a node moves and before an offset is taken. While
 * m_dragging is set the late frame only measures the speed; once it is cleared, SpringBack carries
 * on from that speed. OnLateFrame and SetNormalizedPosition force a layout first as long as
 * Rebuild hasn't run since activation.
 */
#include "ui/collection/custom_scroll_rect.h"

#include "engine/input/pointer.h"
#include "engine/scene/component_type.h"
#include "engine/scene/engine.h"
#include "engine/scene/scene.h"
#include "engine/ui/canvas.h"
#include "engine/ui/slider.h"

namespace game {

using engine::Axis;
using engine::Node;
using engine::Rect;
using engine::Vec2;

namespace {

constexpr float RUBBER_BAND = 0.55f;
// The slowdown multiplies the speed by a share and so would never quite reach zero; below this
// MoveAlong stops it.
constexpr float SLOWEST_GLIDE = 1;        // units per second
constexpr float SMALLEST_SCROLL = 0.01f;  // units; less isn't worth a move
constexpr float ROUNDING = 0.001f;        // units; so much places may differ that are meant to be the same
constexpr float DRAG_SPEED_FOLLOWS = 10;  // how quickly the measured speed follows the finger, per second

// Returns a reference, so that callers can also write to the chosen axis, as SetNormalizedPosition
// does.
float& Along(Vec2& vector, Axis axis) { return axis == Axis::Horizontal ? vector.x : vector.y; }
float MinAlong(const Rect& rect, Axis axis) { return axis == Axis::Horizontal ? rect.x : rect.y; }
float SizeAlong(const Rect& rect, Axis axis) { return axis == Axis::Horizontal ? rect.width : rect.height; }

// The movement that brings a stretch of the content back to the edges of the view.
float OffsetAlong(float contentMin, float contentMax, float viewMin, float viewMax) {
    // Relies on content at least as large as the view, which MeasureContent provides, so that
    // closing one gap never opens the other. With a view from 0 to 400, content from 30 to 730
    // gives -30.
    if (contentMin > viewMin) return viewMin - contentMin;
    if (contentMax < viewMax) return viewMax - contentMax;
    return 0;
}

// A critically damped spring: one step from `current` towards `target` with the running speed `velocity`.
float SmoothDamp(float current, float target, float& velocity, float smoothTime, float seconds) {
    // The lower bound keeps a smooth time of 0 from dividing by zero; the spring then arrives
    // practically in one step.
    const float omega = 2 / std::max(0.0001f, smoothTime);
    const float x = omega * seconds;
    // A close approximation of e^-x that stays between 0 and 1 however long the frame is. With a
    // smooth time of 0.1 and a frame of 1/60 s, x is 0.333 and decay 0.717; content at rest 100
    // units from its target then comes to about 95.6.
    const float decay = 1 / (1 + x + 0.48f * x * x + 0.235f * x * x * x);
    const float change = current - target;
    const float step = (velocity + omega * change) * seconds;
    velocity = (velocity - omega * step) * decay;
    const float result = target + (change + step) * decay;
    // A high starting speed can carry the step beyond the target. The spring then ends right there
    // with no speed left, instead of swinging back.
    const bool hasPassedTarget = (target - current > 0) == (result > target);
    if (!hasPassedTarget) return result;
    velocity = 0;
    return target;
}

// Where the content lies, seen from the view; content smaller than the view counts as large as it, grown away
// from its pivot, so that it rests on the side where its pivot is.
Rect MeasureContent(const Node& content, const Node& view, const Rect& viewBounds) {
    // PointTo may turn or scale the corners, so all four are looked at and the upright box around
    // them is taken.
    const Rect own = content.GetRect();
    const Vec2 corners[] = {own.Min(), {own.x, own.MaxY()}, own.Max(), {own.MaxX(), own.y}};
    Vec2 min = content.PointTo(view, corners[0]), max = min;
    for (const Vec2 corner : corners) {
        const Vec2 seen = content.PointTo(view, corner);
        min = {std::min(min.x, seen.x), std::min(min.y, seen.y)};
        max = {std::max(max.x, seen.x), std::max(max.y, seen.y)};
    }
    Rect bounds{min.x, min.y, max.x - min.x, max.y - min.y};
    const auto widen = [](float& start, float& size, float viewSize, float pivot) {
        const float excess = viewSize - size;
        if (excess <= 0) return;
        // The excess is split by the pivot: content 100 high in a view of 400 with pivot 1 starts
        // 300 lower, which leaves its top edge in place; with pivot 0 the start stays.
        start -= excess * pivot;
        size = viewSize;
    };
    widen(bounds.x, bounds.width, viewBounds.width, content.GetPivot().x);
    widen(bounds.y, bounds.height, viewBounds.height, content.GetPivot().y);
    return bounds;
}

}  // namespace

// ------------------------------------------------------------------------------------------------ measuring

Node& CustomScrollRect::GetViewRect() const { return m_viewport ? *m_viewport.Get() : GetNode(); }

void CustomScrollRect::SetViewport(engine::Ref<Node> viewport) {
    m_viewport = viewport;
    SetDirtyCaching();
}

Vec2 CustomScrollRect::GetContentPosition() const {
    return m_content ? m_content->GetAnchoredPosition() : Vec2{};
}

void CustomScrollRect::UpdateBounds() {
    const Node& view = GetViewRect();
    m_viewBounds = view.GetRect();
    // Without content the last measured content bounds remain.
    if (m_content) m_contentBounds = MeasureContent(*m_content, view, m_viewBounds);
}

// Tells how far the content would have to be shifted back after a move by `delta` that hasn't been
// made yet. The cached bounds must therefore belong to the present position. An axis that doesn't
// scroll yields 0, and so does unrestricted movement, which thereby never springs or clamps.
Vec2 CustomScrollRect::CalculateOffset(Vec2 delta) const {
    if (m_movementType == MovementType::Unrestricted) return {};
    const Rect& content = m_contentBounds;
    const Rect& view = m_viewBounds;
    Vec2 offset;
    if (m_horizontal)
        offset.x = OffsetAlong(content.x + delta.x, content.MaxX() + delta.x, view.x, view.MaxX());
    if (m_vertical)
        offset.y = OffsetAlong(content.y + delta.y, content.MaxY() + delta.y, view.y, view.MaxY());
    return offset;
}

float CustomScrollRect::RubberDelta(float overStretching, float viewSize) {
    if (viewSize <= 0) return 0;
    // The first units of a pull count for 0.55 each, later ones for less and less, and the result
    // never reaches viewSize. In a view of 400, a pull of 100 gives 0.1375 as the quotient and
    // about 48 units of movement.
    const float give = (1 - 1 / (std::abs(overStretching) * RUBBER_BAND / viewSize + 1)) * viewSize;
    return overStretching < 0 ? -give : give;
}

// Callers make sure that there is content: without it the position reads as zero, and any other
// one would be written through an empty reference. Measuring again at the end keeps the bounds in
// step with the new position.
void CustomScrollRect::SetContentAnchoredPosition(Vec2 position) {
    const Vec2 current = GetContentPosition();
    if (!m_horizontal) position.x = current.x;
    if (!m_vertical) position.y = current.y;
    if (position == current) return;
    m_content->SetAnchoredPosition(position);
    UpdateBounds();
}

// ------------------------------------------------------------------------------------------------- dragging

void CustomScrollRect::OnDragMayStart(engine::PointerEvent&) { m_velocity = {}; }

void CustomScrollRect::OnBeginDrag(engine::PointerEvent& event) {
    if (disableDrag || !IsActive()) return;
    UpdateBounds();
    // Both starting points are taken together, and the cursor's is where the press was, not where
    // the drag was noticed. The first OnDrag thus also makes up for the way the finger has gone in
    // between.
    m_pointerStartLocalCursor = engine::ScreenToLocal(GetViewRect(), event.pressPosition).value_or(Vec2{});
    m_contentStartPosition = GetContentPosition();
    m_dragging = true;
}

void CustomScrollRect::OnDrag(engine::PointerEvent& event) {
    if (disableDrag || !IsActive() || !m_content) return;
    const std::optional<Vec2> cursor = engine::ScreenToLocal(GetViewRect(), event.position);
    if (!cursor) return;
    UpdateBounds();
    // Reckoned from the start of the drag each time, not added to the last position, so that
    // rounding and the rubber band don't pile up.
    Vec2 position = m_contentStartPosition + (*cursor - m_pointerStartLocalCursor);
    const Vec2 offset = CalculateOffset(position - GetContentPosition());
    // Puts the content exactly at the edge; elastic movement then gives part of the pull back.
    // Pulled 100 units too far in a view of 400, the offset is -100 and the content ends about 48
    // past the edge.
    position += offset;
    if (m_movementType == MovementType::Elastic)
        position = position - Vec2{RubberDelta(offset.x, m_viewBounds.width),
                                   RubberDelta(offset.y, m_viewBounds.height)};
    SetContentAnchoredPosition(position);
}

void CustomScrollRect::OnEndDrag(engine::PointerEvent&) {
    if (!disableDrag) m_dragging = false;
}

// -------------------------------------------------------------------------------------------------- gliding

void CustomScrollRect::OnLateFrame() {
    if (!m_content) return;
    // Must come before the measuring, or the bounds would be those of nodes that haven't been laid
    // out.
    EnsureLayoutHasRebuilt();
    UpdateBounds();
    const float seconds = engine::Engine::Current().GetRealDeltaTime();
    const Vec2 offset = CalculateOffset({});
    if (!m_dragging && !(offset == Vec2{} && m_velocity == Vec2{})) SpringBack(offset, seconds);
    // A frame that took no time says nothing about the speed.
    if (m_dragging && m_inertia && seconds > 0) {
        const Vec2 speed = (GetContentPosition() - m_prevContentPosition) / seconds;
        // Blends the new speed in by a share that grows with the frame's length: a sixth at 1/60
        // s, all of it from 0.1 s on. A finger that rests before it lifts lets the speed fade, so
        // the content doesn't fly off.
        m_velocity = engine::Lerp(m_velocity, speed, std::clamp(DRAG_SPEED_FOLLOWS * seconds, 0.0f, 1.0f));
    }
    const bool isUnchanged = m_viewBounds == m_prevViewBounds && m_contentBounds == m_prevContentBounds &&
                             GetContentPosition() == m_prevContentPosition;
    if (isUnchanged) return;
    UpdateScrollBars(offset);
    m_onValueChanged.Invoke(GetNormalizedPosition());
    // Comes after the listeners, so that a move one of them makes through SetNormalizedPosition
    // counts as seen and raises no event of its own in the next frame.
    UpdatePrevData();
}

float CustomScrollRect::MoveAlong(float current, float offset, float& velocity, float seconds) const {
    // What rounding leaves would keep the spring at work, and a list at rest would move for ever.
    if (m_movementType == MovementType::Elastic && std::abs(offset) > ROUNDING)
        return SmoothDamp(current, current + offset, velocity, m_elasticity, seconds);
    if (!m_inertia) {
        velocity = 0;
        return current;
    }
    // The power makes the slowdown independent of the frame rate. With a rate of 0.135, a speed of
    // 1000 is 135 after one second, whether that took 30 frames or 60.
    velocity *= std::pow(m_decelerationRate, seconds);
    if (std::abs(velocity) < SLOWEST_GLIDE) velocity = 0;
    return current + velocity * seconds;
}

void CustomScrollRect::SpringBack(Vec2 offset, float seconds) {
    const Vec2 current = GetContentPosition();
    Vec2 position{MoveAlong(current.x, offset.x, m_velocity.x, seconds),
                  MoveAlong(current.y, offset.y, m_velocity.y, seconds)};
    if (m_velocity == Vec2{}) return;
    // A glide may run past the edge within one frame. The bounds still belong to `current`, so the
    // offset is asked for the whole step: 15 units too far gives -15, and the content stops at the
    // edge.
    if (m_movementType == MovementType::Clamped) position += CalculateOffset(position - current);
    SetContentAnchoredPosition(position);
}

void CustomScrollRect::UpdatePrevData() {
    m_prevContentPosition = GetContentPosition();
    m_prevContentBounds = m_contentBounds;
    m_prevViewBounds = m_viewBounds;
}

// --------------------------------------------------------------------------------- scroll bars and positions

void CustomScrollRect::SetScrollBar(engine::Ref<engine::Scrollbar>& slot, engine::Scrollbar* bar,
                                    const engine::Delegate<void(float)>& listener) {
    // The old bar has to let go before the slot is overwritten, or it would go on moving this
    // content. Giving the same bar twice thus leaves just one listener, and a null bar empties the
    // slot.
    if (slot) slot->GetOnValueChanged().Remove(listener);
    slot = bar;
    if (slot) slot->GetOnValueChanged().Add(listener);
}

void CustomScrollRect::SetHorizontalScrollBar(engine::Scrollbar* bar) {
    SetScrollBar(m_horizontalScrollBar, bar,
                 engine::Delegate<void(float)>::To<&CustomScrollRect::SetHorizontalNormalizedPosition>(this));
}

void CustomScrollRect::SetVerticalScrollBar(engine::Scrollbar* bar) {
    SetScrollBar(m_verticalScrollBar, bar,
                 engine::Delegate<void(float)>::To<&CustomScrollRect::SetVerticalNormalizedPosition>(this));
}

void CustomScrollRect::UpdateScrollBars(Vec2 offset) {
    const auto update = [&](engine::Scrollbar* bar, Axis axis) {
        if (!bar) return;
        const float content = SizeAlong(m_contentBounds, axis);
        // Stretching past an edge shortens the handle: a view of 400 over content of 1000 gives
        // 0.4, and 0.3 while it is pulled 100 too far.
        const float shown = SizeAlong(m_viewBounds, axis) - std::abs(Along(offset, axis));
        bar->SetSize(content > 0 ? std::clamp(shown / content, 0.0f, 1.0f) : 1);
        bar->SetValue(GetNormalizedPosition(axis));
    };
    update(m_horizontalScrollBar.Get(), Axis::Horizontal);
    update(m_verticalScrollBar.Get(), Axis::Vertical);
}

Vec2 CustomScrollRect::GetNormalizedPosition() {
    return {GetNormalizedPosition(Axis::Horizontal), GetNormalizedPosition(Axis::Vertical)};
}

float CustomScrollRect::GetNormalizedPosition(Axis axis) {
    UpdateBounds();
    const float viewMin = MinAlong(m_viewBounds, axis), contentMin = MinAlong(m_contentBounds, axis);
    const float hidden = SizeAlong(m_contentBounds, axis) - SizeAlong(m_viewBounds, axis);
    // Nothing is hidden, so there is no length to divide by; the answer is merely one end or the
    // other.
    if (hidden <= 0) return viewMin > contentMin ? 1 : 0;
    // 0 shows the lower or left end, 1 the upper or right one. With a view of 400 at 0 and content
    // of 1000, a start of -600 gives 1. Stretched content goes beyond that range: a start of 60
    // gives -0.1.
    return (viewMin - contentMin) / hidden;
}

void CustomScrollRect::SetNormalizedPosition(Vec2 position) {
    SetNormalizedPosition(position.x, Axis::Horizontal);
    SetNormalizedPosition(position.y, Axis::Vertical);
}

void CustomScrollRect::SetNormalizedPosition(float value, Axis axis) {
    if (!m_content) return;
    EnsureLayoutHasRebuilt();
    UpdateBounds();
    const float hidden = SizeAlong(m_contentBounds, axis) - SizeAlong(m_viewBounds, axis);
    // The reverse of GetNormalizedPosition: 0.25 with 600 units hidden wants the content to start
    // 150 before the view. The value isn't clamped, so one outside 0 to 1 places the content past
    // its edge.
    const float wantedMin = MinAlong(m_viewBounds, axis) - value * hidden;
    const float move = wantedMin - MinAlong(m_contentBounds, axis);
    // Handing back the position that was just read ends here and leaves the velocity alone.
    if (std::abs(move) <= SMALLEST_SCROLL) return;
    Vec2 position = m_content->GetLocalPosition();
    Along(position, axis) += move;
    m_content->SetLocalPosition(position);
    // A glide still under way would carry the content off the place just set. The other axis keeps
    // its speed.
    Along(m_velocity, axis) = 0;
    UpdateBounds();
}

// --------------------------------------------------------------------------------------------------- layout

void CustomScrollRect::OnActivate() { SetDirtyCaching(); }

void CustomScrollRect::OnDeactivate() {
    GetNode().GetScene().GetAfterLayout().Remove(
        engine::Delegate<void()>::To<&CustomScrollRect::Rebuild>(this));
    // After the next activation the old measurements no longer count, and the first use forces a
    // layout again.
    m_hasRebuildLayout = false;
    m_dragging = false;  // the finger's release no longer reaches it
    m_velocity = {};
}

// Asks to be told once when the layout below the canvas has been done anew.
void CustomScrollRect::SetDirtyCaching() {
    // An inactive area can leave this out, as OnActivate asks again.
    if (!IsActive()) return;
    const auto listener = engine::Delegate<void()>::To<&CustomScrollRect::Rebuild>(this);
    engine::Event<>& afterLayout = GetNode().GetScene().GetAfterLayout();
    // Several requests before the same layout lead to a single Rebuild.
    if (!afterLayout.Contains(listener)) afterLayout.Add(listener);
    GetNode().MarkLayout();
}

void CustomScrollRect::Rebuild() {
    // Takes itself off the event first, which makes each request good for one call.
    GetNode().GetScene().GetAfterLayout().Remove(
        engine::Delegate<void()>::To<&CustomScrollRect::Rebuild>(this));
    UpdateBounds();
    UpdateScrollBars({});
    // Records the fresh layout as already seen, so that it doesn't by itself count as scrolling in
    // the next late frame.
    UpdatePrevData();
    m_hasRebuildLayout = true;
}

void CustomScrollRect::EnsureLayoutHasRebuilt() {
    if (!m_hasRebuildLayout) GetNode().GetScene().UpdateLayout();
}

// ------------------------------------------------------------------------------------------------- template

// The fields that a template may set; the scroll bars among them only follow the content.
struct ScrollRectFields {
    // The fields can be named here because CustomScrollRect declares this struct a friend. The
    // strings are what templates refer to, so renaming one means changing the templates too.
    static engine::ComponentFields<CustomScrollRect> Make() {
        return engine::ComponentFields<CustomScrollRect>("CustomScrollRect")
            .Field("content", &CustomScrollRect::m_content)
            .Field("viewport", &CustomScrollRect::m_viewport)
            .Field("horizontal", &CustomScrollRect::m_horizontal)
            .Field("vertical", &CustomScrollRect::m_vertical)
            .Field("movement", &CustomScrollRect::m_movementType,
                   {{"unrestricted", MovementType::Unrestricted},
                    {"elastic", MovementType::Elastic},
                    {"clamped", MovementType::Clamped}})
            .Field("elasticity", &CustomScrollRect::m_elasticity)
            .Field("inertia", &CustomScrollRect::m_inertia)
            .Field("decelerationRate", &CustomScrollRect::m_decelerationRate)
            .Field("disableDrag", &CustomScrollRect::disableDrag)
            .Field("horizontalScrollBar", &CustomScrollRect::m_horizontalScrollBar)
            .Field("verticalScrollBar", &CustomScrollRect::m_verticalScrollBar);
    }
};

// Built during static initialisation; nothing else here refers to it.
static const engine::RegisterComponent s_scrollRect = ScrollRectFields::Make();

}  // namespace game
