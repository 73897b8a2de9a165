#pragma once
#include <functional>
#include <optional>
#include <string>

#include "ui/alerts/base_alert_component.h"

namespace game {

struct CommonAlertModel : BaseAlertComModel {
    std::string title;
    std::string desc;
    std::optional<std::string> leftBtnText;   // "Cancel" without one
    std::optional<std::string> rightBtnText;  // "OK" without one
    bool oneBtn = false;                      // only the right one
    bool isLeftGreen = false;                 // where the right one loses something
    std::function<void()> leftAction;
    std::function<void()> rightAction;
};

// A text with one or two buttons. A button whose action should end the alert calls CloseAlert() itself.
class CommonAlert : public BaseAlertComponent {
  public:
    static void OpenAlert(CommonAlertModel alertModel, const std::string& tag);
    static void CloseAlert(const std::string& tag);

    void UpdateContents() override;
};

}  // namespace game
