#pragma once
#include <string>

#include "ui/icons/items_layout_view_model.h"
#include "ui/tips/tool_tips_page.h"

namespace game {

// A tip that shows what a chest holds, beside the finger that rests on it.
class RewardTipsPage : public ToolTipsPage {
  public:
    static void ShowTips(const std::string& title, ItemsLayoutViewModel layoutViewModel,
                         engine::Vec2 pointerPos, bool isOveride);
    static void Close();

    std::string GetPagePath() const override;

  protected:
    void Fill() override;
    void Display(bool show) override;
};

}  // namespace game
