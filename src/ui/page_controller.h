#pragma once
#include <functional>
#include <map>
#include <string>

#include "engine/base/trackable.h"
#include "engine/scene/routine.h"

namespace game {

class Message;

// Decides what the phone's back key does, by the page that lies on top, and lets pop-ups that arrive together
// appear one after the other. There is one for each signed-in player; what still waits when he leaves isn't
// shown to the next one.
class PageController : public engine::Trackable {
  public:
    using Action = std::function<void()>;

    PageController();
    PageController(const PageController&) = delete;
    ~PageController() { Dispose(); }
    void Dispose();

    void OnBackButtonPressed();
    // Whoever leaves a battle has lost it, so he is asked first. A battle of the tournament can't be left.
    static void OnPressedBackButton_QuitBattle();

    // The waiting pop-ups: those of high priority first. Whoever closes one shows the next.
    static void SetPopupPages(bool highPriority, Action action);
    static bool hasNextPopupPages();
    static void ShowPopupPages();
    static void DequeuePopupPaegs();

  private:
    void OnAndroidBackButtonPressed(Message&) { OnBackButtonPressed(); }
    void OnPressedBackButton_HomeMap();
    void OnPressedBackButton_HomeUI();
    void OnPressedBackButton_HomeMapAndShop();
    void OnPressBackButton_HeroAvatar();

    std::map<std::string, Action> m_pressedEvents;  // by the page on top
};

}  // namespace game
