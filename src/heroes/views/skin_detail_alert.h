#pragma once
#include <cstdint>
#include <functional>
#include <string>

#include "ui/alerts/base_alert_component.h"

namespace game {

class FigureStage;
class IconLabel;

// Tells about one skin: whom it fits, where it comes from, and what it does.
class SkinDetailAlertEx : public BaseAlertComponent {
  public:
    // With a dressAction there is a button that runs it and closes the alert. A hero of the player's tries
    // the skin on, over what he wears; without him a model does.
    static void OpenAlert(int32_t id, std::function<void()> dressAction = {}, const std::string& heroId = {});
    static void CloseAlert();

    void UpdateContents() override;

  private:
    void ShowSkillIcons(const std::string& before, const std::string& after);
};

// What alerts about skins have in common. Somebody of a class, in his first clothes and with the skin over
// them:
void ShowModelOnStage(FigureStage* stage, int32_t classId, int32_t skinId = 0);
// The class that a skin is for, and the part of the outfit that it is.
void ShowSkinLabels(IconLabel* classLabel, IconLabel* partLabel, int32_t skinId);

}  // namespace game
