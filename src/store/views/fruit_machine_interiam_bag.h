#pragma once
#include "ui/alerts/base_alert_component.h"
#include "ui/collection/cell_grid.h"

namespace game {

class Message;

// The basket: gear and runes from the fruit machines, which the player takes when he has room for them.
class FruitMachineInteriamBag : public BaseAlertComponent {
  public:
    static AlertPageModel GenAlertPageModel();

    void OnActivate() override;
    void UpdateContents() override;

  private:
    void OnClickedCollect();
    void OnReloadContent(Message& message);
};

}  // namespace game
