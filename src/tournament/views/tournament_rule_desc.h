#pragma once
#include "ui/alerts/base_alert_component.h"

namespace game {

// How the tournament works, behind its "i" button. All of it stands in the template.
class TournamentRuleDesc : public BaseAlertComponent {
  public:
    static AlertPageModel GenAlertPageModel();

    void UpdateContents() override {}
};

}  // namespace game
