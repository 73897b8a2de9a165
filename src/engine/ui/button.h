#pragma once
#include "engine/base/event.h"
#include "engine/ui/selectable.h"

namespace engine {

// Calls its listeners when it is clicked.
class Button : public Selectable {
  public:
    Event<>& GetOnClick() { return m_onClick; }
    void OnPointerClick(PointerEvent& event) override;

  private:
    Event<> m_onClick;
};

}  // namespace engine
