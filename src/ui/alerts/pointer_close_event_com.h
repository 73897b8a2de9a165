#pragma once
#include <functional>

#include "ui/base_view.h"

namespace game {

// Lies behind a pop-up: a tap beside the pop-up closes it. Not during the tutorial, which must not lose its
// place.
class PointerCloseEventCom : public BaseView {
  public:
    bool disableClose = false;
    std::function<void()> closeEvent;  // in place of closing the newest page

    void OnActivate() override;
    void OnPointerClick(engine::PointerEvent& event) override;

  private:
    double m_shownAt = 0;
};

}  // namespace game
