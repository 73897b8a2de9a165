#pragma once
#include "ui/base_view.h"

namespace game {

enum class SlotState { Locked, Empty, Filled };

// A place for a rune, a skill or a piece of gear. Its template holds the parts "add", "shadow" (what belongs
// there), "lock", "background" and "icon", each if it is needed, and perhaps "badge". The kinds of slots
// derive from it and fill the icon.
class SlotView : public BaseView {
  public:
    void ShowSlot(SlotState state, bool showBadge = false);
    SlotState state() const { return m_state; }

  private:
    SlotState m_state = SlotState::Empty;
};

}  // namespace game
