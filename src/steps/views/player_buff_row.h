#pragma once
#include "ui/base_view.h"

namespace game {

// What makes the player's steps worth more today, as a row of icons. Whoever has it says when to look anew.
class HealthTalentBuffContentView : public BaseView {
  public:
    void OnReloadContent();
    void OnActivate() override {
        BaseView::OnActivate();
        OnReloadContent();
    }
};

}  // namespace game
