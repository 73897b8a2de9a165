#pragma once
#include "ui/base_view.h"

namespace game {

struct StepActivity;

// The day's walk on the tower: a bar with a mark for each chest, and a box while one of them can be opened.
class HomeMapTowerReward : public BaseView {
  public:
    void UpdateContent();
    bool IsRewardActive() const;  // the box is there
    // Opens the first chest that he has reached and not opened.
    void OnClickedRewardButton();

  private:
    void UpdateHealthSliderContent(const StepActivity& stepActivity);
    engine::Node* GetMark(const char* list, const char* templateName, int slot);
};

}  // namespace game
