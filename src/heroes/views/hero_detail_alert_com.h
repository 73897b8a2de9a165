#pragma once
#include <cstdint>

#include "ui/alerts/base_alert_component.h"

namespace game {

// Tells who a hero is whom the player may not own yet: a reward, or one who is for sale.
//
//   BaseAlert::ShowAlert(HeroDetailAlertCom::GetAlertPageModel(heroId));
class HeroDetailAlertCom : public BaseAlertComponent {
  public:
    static AlertPageModel GetAlertPageModel(int32_t heroConfigID);

    void UpdateContents() override;

  private:
    void ShowSkills(int32_t heroConfigID);
};

}  // namespace game
