#pragma once
#include "ui/alerts/base_alert_component.h"

namespace game {

// Asks a new player to agree with how the game keeps his data. The start-up waits for his answer; there is no
// way around it.
class MessageBox_GDPR : public BaseAlertComponent {
  public:
    static void OpenAlert();

    void UpdateContents() override;
    void OnActivate() override;
    void OnDeactivate() override;

  private:
    void OnClickLeftButton();
    void OnClickRightButton();
};

}  // namespace game
