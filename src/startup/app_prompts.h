#pragma once
#include <functional>
#include <string>

namespace game {

// Small things that the app asks or tells the player. A part of AppContext.
class AppPrompts {
  public:
    static bool CanShowRateGameAlert() { return true; }
    // Remembers that the player was asked for a rating; kept with the next save of the app model.
    static void ShowRateGameAlert(int step);
    static void ShowComingSoonTips();
};

// Whether the player allows ads to follow him: this phone doesn't ask.
class AttController {
  public:
    static bool AllowShowAttAlertPage() { return false; }
    static void CheckAttAlertPageDisplay(const std::function<void()>& action) { action(); }
};

}  // namespace game
