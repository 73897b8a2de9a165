#pragma once
#include <string>

#include "ui/alerts/base_alert_component.h"

namespace game {

struct HeroInfoAlertModel : BaseAlertComModel {
    std::string heroUUID;
};

// Who one of the player's heroes is: his name, his face and his story.
class HeroInfoAlert : public BaseAlertComponent {
  public:
    void UpdateContents() override;
};

}  // namespace game
