#pragma once
#include "engine/ui/dropdown.h"

namespace game {

// The game's dropdown: it clicks with a sound and tells of each press.
class DropdownCom : public engine::Dropdown {
  public:
    using DropdownComPointEvents = engine::Event<engine::PointerEvent&>;

    DropdownComPointEvents& onPointDown() { return m_onPointDown; }
    DropdownComPointEvents& onPointUp() { return m_onPointUp; }
    DropdownComPointEvents& onPointClick() { return m_onPointClick; }  // once the list has opened
    engine::Event<>& OnClickTutorial() { return m_onClickTutorial; }

    void OnPointerDown(engine::PointerEvent& event) override;
    void OnPointerUp(engine::PointerEvent& event) override;
    void OnPointerClick(engine::PointerEvent& event) override;

  private:
    DropdownComPointEvents m_onPointDown, m_onPointUp, m_onPointClick;
    engine::Event<> m_onClickTutorial;
};

}  // namespace game
