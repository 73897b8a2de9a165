#pragma once
#include <string>

#include "assets/view_item_type.h"
#include "engine/base/delegate.h"
#include "ui/base_view.h"

namespace game {

struct HomeUIBottomCellViewModel {
    ViewItemType viewItemType = ViewItemType::None;
    bool selected = false;
    std::string titleKey;
    engine::Delegate<void(ViewItemType)> clickedEvent;
    bool isOpen = true;
    bool isSpecialBg = false;  // the wide ground of the two maps' buttons
};

// One button of the bottom bar.
class HomeUIBottomCell : public BaseView {
  public:
    void UpdateContent(const HomeUIBottomCellViewModel& viewModel);

    void OnActivate() override;

  private:
    void OnClickedButton();
    // As red dots, and as heroes who wait for energy that the player has.
    void ShowWhatWaits();

    HomeUIBottomCellViewModel m_viewModel;
};

}  // namespace game
