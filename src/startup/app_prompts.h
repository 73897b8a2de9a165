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

// Some phones ask the player whether ads may know him. There, a page of the game explains the question once,
// before the first film.
class AttController {
  public:
    static bool AllowShowAttAlertPage();
    // Goes on with the action when he has answered; at once where nobody asks.
    static void CheckAttAlertPageDisplay(const std::function<void()>& action);
};

}  // namespace game
