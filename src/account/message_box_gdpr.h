#pragma once
#include "ui/alerts/message_boxes.h"

namespace game {

// Asks a new player to agree with how the game keeps his data. The start-up waits for his answer; there is no
// way around it.
class MessageBox_GDPR : public MessageBox {
  public:
    static void OpenAlert();

    void UpdateContents() override;
    void OnActivate() override;

  private:
    void OnClickLeftButton();
    void OnClickRightButton();
};

}  // namespace game
