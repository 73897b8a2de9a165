#pragma once
#include "ui/tips/tool_tips_page.h"

namespace game {

// Tells what the collection book does for a mine, beside the finger that rests on its star: it opens the next
// one more often, it finds more fragments, or both.
class RuneTipsPage : public ToolTipsPage {
  public:
    static void ShowTips(bool showUnlock, bool showMine, engine::Vec2 pointerPos);

    std::string GetPagePath() const override;

  protected:
    void Fill() override;
    void Display(bool show) override;
};

}  // namespace game
