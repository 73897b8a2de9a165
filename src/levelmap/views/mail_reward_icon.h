#pragma once
#include "ui/base_view.h"

namespace engine {
struct PointerEvent;
}

namespace game {

class ButtonCom;
struct MailRewardModel;

// One reward as an icon with its amount, or with the stars of a hero or a piece of gear. While it is held, it
// says what it is.
class MailRewardIcon : public BaseView {
  public:
    // On the map it wears its frame.
    void Updatecontent(const MailRewardModel& reward, bool isMap);
    void UpdateStars(int stars);
    static void ShowTips(const MailRewardModel& reward, const engine::PointerEvent& event);
    // Covers it, unless it is enabled.
    void SetDisable(bool isEnable);
};

}  // namespace game
