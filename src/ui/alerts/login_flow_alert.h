#pragma once
#include <functional>
#include <string>

#include "ui/alerts/base_alert_component.h"

namespace game {

struct LoginFlowAlertModel : BaseAlertComModel {
    enum class Style : int { Retry = 0, DownloadFromStore = 1 };

    Style style = Style::Retry;
    std::string desc;
    std::string rightButtonTitle;
    std::function<void()> rightAction;
};

// Stops the start of the game with a text and a single button, above every page. The player can only press
// the button.
class LoginFlowAlert : public BaseAlertComponent {
  public:
    static constexpr int SORTING_ORDER = 1000;

    static void OpenAlert(const std::string& title, LoginFlowAlertModel alertModel, int sortingOrder,
                          bool closeBefore);
    static bool IsAlertOpen();
    static void CloseAll();

    void UpdateContents() override;
};

// A part of AppContext.
class LoginFlowAlerts {
  public:
    // Something went wrong on the way into the game: `action` tries again. Without a text it speaks of the
    // connection.
    static void ShowLoginFailedAlert(const std::string& errorText, std::function<void()> action,
                                     const std::string& titleKey = "oops");
};

}  // namespace game
