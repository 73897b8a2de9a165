#pragma once
#include <vector>

#include "home/views/home_ui_bottom_cell.h"

namespace game {

class Message;

// The row of buttons of the bottom bar. Its page says which of the two maps the player is on, which buttons
// are open, and what a tap does.
class HomeBottomContentView : public BaseView {
  public:
    using ClickHandler = engine::Delegate<void(ViewItemType)>;

    void InitContent(const ClickHandler& clickHandler);
    // Only the buttons of the two maps can be selected; anything else leaves none.
    void UpdateBottomButtonsSelectState(ViewItemType selectType);
    void UpdateBottomButtonOpenState(ViewItemType openType, bool isOpen);
    void UpdateBottomButtons();

    void OnActivate() override;

  private:
    void InstanceButtons();

    std::vector<HomeUIBottomCellViewModel> m_bottomCellViewModels;
};

}  // namespace game
