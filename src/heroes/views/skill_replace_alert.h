#pragma once
#include <cstdint>

#include "ui/alerts/base_alert_component.h"

namespace game {

struct HeroModel;
struct HeroSkillsCellViewModel;

// Offers another passive skill for a place that has one, beside the skill that would go and what that gives
// back. The gems for the draw are spent by then, whatever the player chooses.
class SkillReplaceAlert : public BaseAlertComponent {
  public:
    static void OpenAlert(const HeroSkillsCellViewModel& skill, int32_t offeredSkillId);

    void UpdateContents() override;

  private:
    void ShowSide(const char* panel, const HeroModel& hero, int32_t skillId, bool isVariated);
    void OnOKClicked();
    void OnCancelClicked();
};

}  // namespace game
