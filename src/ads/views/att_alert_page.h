#pragma once
#include <functional>

#include "ui/base_page.h"

namespace game {

class Message;

// Explains why the phone is about to ask whether ads may know the player, and leads on to that question.
class AttAlertPage : public BasePage {
  public:
    // Calls back when the page has closed, whatever the answer is.
    static void Open(std::function<void()> callback);

    std::string GetPagePath() const override;
    void OnActivate() override;

  private:
    void OnLeftButtonClicked();
    void OnRightButtonClicked();
    void OnClose();

    std::function<void()> m_callback;
};

}  // namespace game
