#pragma once
#include "ui/alerts/base_alert_component.h"

namespace game {

// How the dark rush works, behind its "i" buttons, all of it in the template. A battle waits meanwhile.
class DarkRushRuleDesc : public BaseAlertComponent {
  public:
    static AlertPageModel GenAlertPageModel();

    void OnActivate() override;
    void UpdateContents() override {}
};

}  // namespace game
