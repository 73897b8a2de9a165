#pragma once
#include "app/item_map.h"
#include "engine/base/delegate.h"
#include "ui/managed_updates.h"

namespace game {

using UiParams = ItemMap;  // keyed by the constants of Identifies

// Everything that shows something and may be given parameters.
class BaseView : public ManagedUpdatesComponent {
  public:
    virtual void SetParams(const UiParams& uiParams) { (void)uiParams; }
};

// A view that hands the touches on its rectangle to whoever put it there.
class BaseActionView : public BaseView {
  public:
    using PointerEventHandler = engine::Delegate<void(BaseActionView&, engine::PointerEvent&)>;

    PointerEventHandler onPointerDown;
    PointerEventHandler onPointerUp;
    PointerEventHandler onPointerClick;

    void OnPointerDown(engine::PointerEvent& event) override { onPointerDown(*this, event); }
    void OnPointerUp(engine::PointerEvent& event) override { onPointerUp(*this, event); }
    void OnPointerClick(engine::PointerEvent& event) override { onPointerClick(*this, event); }
};

}  // namespace game
