#pragma once
#include "ui/base_component.h"

namespace game {

// Hears what the phone tells the app: that it leaves or comes back, that it was opened by a link, that the
// back key was pressed. The phone's own code calls it by the name of its object, "AppContext".
class AppContextMessageReceiver : public BaseComponent {
  public:
    void OnAppPause(bool isPaused) override;
    void OnAppFocus(bool hasFocus) override;
    void OnAppQuit() override;
    void OnMessage(std::string_view method, const std::string& text) override;
};

}  // namespace game
