#pragma once
#include "engine/base/event.h"
#include "engine/ui/selectable.h"

namespace engine {

enum class SliderDirection { LeftToRight, BottomToTop };

// A value between two ends, set by dragging its handle or by touching the track. The node is the track.
class Slider : public Selectable {
  public:
    float GetValue() const { return m_value; }
    void SetValue(float value);
    void SetMinValue(float value) { SetEnds(value, m_max); }
    void SetMaxValue(float value) { SetEnds(m_min, value); }
    void SetWholeNumbers(bool whole) { m_isWhole = whole; }
    Event<float>& GetOnValueChanged() { return m_onValueChanged; }
    // The part of the track that is filled, and what the finger holds: placed by their anchors.
    void SetFill(Ref<Node> fill);
    void SetHandle(Ref<Node> handle);
    void SetDirection(SliderDirection direction) { m_direction = direction; }

    void OnCreate() override { PlaceParts(); }
    void OnPointerDown(PointerEvent& event) override;
    void OnDrag(PointerEvent& event) override;

  private:
    void SetEnds(float min, float max);
    void FollowFinger(const PointerEvent& event);
    void PlaceParts();

    float m_value = 0;
    float m_min = 0;
    float m_max = 1;
    bool m_isWhole = false;
    SliderDirection m_direction = SliderDirection::LeftToRight;
    Ref<Node> m_fill;
    Ref<Node> m_handle;
    Event<float> m_onValueChanged;
};

// Shows which part of a longer content is in sight, and moves it. Size and value are shares from 0 to 1.
class Scrollbar : public Selectable {
  public:
    float GetValue() const { return m_value; }
    void SetValue(float value);
    float GetSize() const { return m_size; }
    void SetSize(float size);
    Event<float>& GetOnValueChanged() { return m_onValueChanged; }
    void SetHandle(Ref<Node> handle);
    void SetDirection(SliderDirection direction) { m_direction = direction; }

    void OnCreate() override { PlaceHandle(); }
    void OnPointerDown(PointerEvent& event) override;
    void OnDrag(PointerEvent& event) override;

  private:
    void FollowFinger(const PointerEvent& event);
    void PlaceHandle();

    float m_value = 0;
    float m_size = 1;
    SliderDirection m_direction = SliderDirection::BottomToTop;
    Ref<Node> m_handle;
    Event<float> m_onValueChanged;
};

}  // namespace engine
