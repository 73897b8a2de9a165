#pragma once
#include "ui/base_view.h"

namespace game {

// Lies over the screen while a currency's tip is shown: a press anywhere closes the tip, and one on another
// currency opens that one's tip instead.
class CurrencyHoverView : public BaseView {
  public:
    void OnPointerDown(engine::PointerEvent& event) override;
    void OnPointerClick(engine::PointerEvent& event) override;

  private:
    engine::Node* GetToolTipsContentView(const std::vector<engine::Node*>& hits) const;
};

}  // namespace game
