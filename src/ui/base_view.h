#pragma once
#include <type_traits>
#include <vector>

#include "app/item_map.h"
#include "engine/base/delegate.h"
#include "ui/managed_updates.h"

namespace game {

struct ItemStarIconWithBackgroundViewModel;

using UiParams = ItemMap;  // keyed by the constants of Identifies

// Everything that shows something and may be given parameters.
class BaseView : public ManagedUpdatesComponent {
  public:
    virtual void SetParams(const UiParams& uiParams) { (void)uiParams; }
};

// The numbers that a view is built from, read by their place: {105, 105, 24, 26, 4, 15}. Each view says what
// it expects.
class ViewParameters {
  public:
    template <class... Numbers>
        requires(std::is_convertible_v<Numbers, float> && ...)
    ViewParameters(Numbers... numbers) : m_numbers{float(numbers)...} {}

    int Count() const { return int(m_numbers.size()); }
    float operator[](int place) const { return place < Count() ? m_numbers[size_t(place)] : 0; }

  private:
    std::vector<float> m_numbers;
};

// A view that hands the touches on its rectangle to whoever put it there. Those that show an item are built
// once, with Init(), and then shown as often as needed.
class BaseActionView : public BaseView {
  public:
    using PointerEventHandler = engine::Delegate<void(BaseActionView&, engine::PointerEvent&)>;

    PointerEventHandler onPointerDown;
    PointerEventHandler onPointerUp;
    PointerEventHandler onPointerClick;

    void OnPointerDown(engine::PointerEvent& event) override { Call(onPointerDown, event); }
    void OnPointerUp(engine::PointerEvent& event) override { Call(onPointerUp, event); }
    void OnPointerClick(engine::PointerEvent& event) override { Call(onPointerClick, event); }

    virtual bool IsInited() const { return false; }
    virtual void Init(const ViewParameters& parameters) { (void)parameters; }
    virtual void UpdateContents(const ItemStarIconWithBackgroundViewModel& model) { (void)model; }

  private:
    // By value: a handler may replace itself.
    void Call(PointerEventHandler handler, engine::PointerEvent& event) { handler(*this, event); }
};

}  // namespace game
