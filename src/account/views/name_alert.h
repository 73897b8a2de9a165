#pragma once
#include <functional>

#include "ui/alerts/base_alert_component.h"

namespace game {

class Message;

// Asks the player how he wants to be called. It can't be closed: it goes when the server has accepted a name,
// and then calls back.
class NameAlert : public BaseAlertComponent {
  public:
    static void OpenAlert(std::function<void()> callback);
    static void CloseAlert();

    void OnActivate() override;
    void UpdateContents() override;

  private:
    void OnClickOkButton();
    void OnSuccess(Message& message);
    void OnRefused(Message& message);

    std::function<void()> m_callback;
};

}  // namespace game
