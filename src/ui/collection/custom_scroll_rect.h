#pragma once
#include "engine/base/event.h"
#include "engine/base/geometry.h"
#include "ui/base_component.h"

namespace engine {
class Scrollbar;
}

namespace game {

enum class MovementType { Unrestricted = 0, Elastic = 1, Clamped = 2 };

// The scroll area under every list: it moves one content element inside a viewport as the finger drags it,
// lets it stretch past its edges and spring back, and keeps it gliding after a fling. Positions are in the
// viewport's own space, y growing upwards.
class CustomScrollRect : public BaseComponent {
  public:
    using ScrollRectEvent = engine::Event<engine::Vec2>;  // how far it is scrolled, 0 to 1 on each axis

    bool disableDrag = false;

    engine::Node* GetContent() const { return m_content.Get(); }
    void SetContent(engine::Ref<engine::Node> content) { m_content = content; }
    bool IsHorizontal() const { return m_horizontal; }
    void SetHorizontal(bool horizontal) { m_horizontal = horizontal; }
    bool IsVertical() const { return m_vertical; }
    void SetVertical(bool vertical) { m_vertical = vertical; }
    void SetMovementType(MovementType type) { m_movementType = type; }
    void SetElasticity(float smoothTime) { m_elasticity = smoothTime; }
    void SetInertia(bool inertia) { m_inertia = inertia; }
    void SetDecelerationRate(float shareLeftAfterOneSecond) { m_decelerationRate = shareLeftAfterOneSecond; }
    engine::Vec2 GetVelocity() const { return m_velocity; }
    void SetVelocity(engine::Vec2 velocity) { m_velocity = velocity; }
    ScrollRectEvent& GetOnValueChanged() { return m_onValueChanged; }

    // The element that the content is seen through: the viewport, or the scroll area itself without one.
    engine::Node& GetViewRect() const;
    void SetViewport(engine::Ref<engine::Node> viewport);
    const engine::Rect& GetViewBounds() const { return m_viewBounds; }
    const engine::Rect& GetContentBounds() const { return m_contentBounds; }

    // A bar given here moves the content. One that the template names only follows it.
    void SetHorizontalScrollBar(engine::Scrollbar* bar);
    void SetVerticalScrollBar(engine::Scrollbar* bar);

    engine::Vec2 GetNormalizedPosition();
    float GetHorizontalNormalizedPosition() { return GetNormalizedPosition(engine::Axis::Horizontal); }
    float GetVerticalNormalizedPosition() { return GetNormalizedPosition(engine::Axis::Vertical); }
    void SetNormalizedPosition(engine::Vec2 position);
    void SetHorizontalNormalizedPosition(float value) {
        SetNormalizedPosition(value, engine::Axis::Horizontal);
    }
    void SetVerticalNormalizedPosition(float value) { SetNormalizedPosition(value, engine::Axis::Vertical); }

    void OnActivate() override;
    void OnDeactivate() override;
    void OnLateFrame() override;
    void OnDragMayStart(engine::PointerEvent& event) override;
    void OnBeginDrag(engine::PointerEvent& event) override;
    void OnDrag(engine::PointerEvent& event) override;
    void OnEndDrag(engine::PointerEvent& event) override;

    // How far the content gives way when it is pulled this far past the edge of a view of that size.
    static float RubberDelta(float overStretching, float viewSize);

  protected:
    void UpdateBounds();

    // Set in the template.
    engine::Ref<engine::Node> m_content;
    engine::Ref<engine::Node> m_viewport;
    engine::Ref<engine::Scrollbar> m_horizontalScrollBar;
    engine::Ref<engine::Scrollbar> m_verticalScrollBar;
    bool m_horizontal = true;
    bool m_vertical = true;
    MovementType m_movementType = MovementType::Elastic;
    float m_elasticity = 0.1f;
    bool m_inertia = true;
    float m_decelerationRate = 0.135f;

  private:
    friend struct ScrollRectFields;

    float GetNormalizedPosition(engine::Axis axis);
    void SetNormalizedPosition(float value, engine::Axis axis);
    void SetScrollBar(engine::Ref<engine::Scrollbar>& slot, engine::Scrollbar* bar,
                      const engine::Delegate<void(float)>& listener);
    void SetDirtyCaching();
    void Rebuild();
    void EnsureLayoutHasRebuilt();
    engine::Vec2 CalculateOffset(engine::Vec2 delta) const;
    void SpringBack(engine::Vec2 offset, float seconds);
    float MoveAlong(float current, float offset, float& velocity, float seconds) const;
    void SetContentAnchoredPosition(engine::Vec2 position);
    void UpdateScrollBars(engine::Vec2 offset);
    void UpdatePrevData();
    engine::Vec2 GetContentPosition() const;

    ScrollRectEvent m_onValueChanged;
    engine::Vec2 m_pointerStartLocalCursor;
    engine::Vec2 m_contentStartPosition;
    engine::Rect m_contentBounds;
    engine::Rect m_viewBounds;
    engine::Vec2 m_velocity;  // units per second
    bool m_dragging = false;
    engine::Vec2 m_prevContentPosition;
    engine::Rect m_prevContentBounds;
    engine::Rect m_prevViewBounds;
    bool m_hasRebuildLayout = false;
};

}  // namespace game
