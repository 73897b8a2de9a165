#pragma once
#include <cstdint>
#include <string>

#include "ui/alerts/base_alert_component.h"

namespace game {

class CommonButton;
class Message;

struct StaminaAlertModel : BaseAlertComModel {
    int32_t staminaCount = 0;  // that he gets at once
    int32_t staminaPrice = 0;  // in gems; the alert finds it
};

// Offers stamina: for gems, once a day for a video, and a higher limit in an alert of its own. It tells when
// the next point comes back by itself.
class StaminaAlert : public BaseAlertComponent {
  public:
    static void OpenAlert(const std::string& title, StaminaAlertModel alertModel);
    // Whenever stamina is short: with the amount that is always offered.
    static void OpenAlert();

    void OnActivate() override;
    using BaseAlertComponent::UpdateContents;
    void UpdateContents() override;

  private:
    void SetupButton(const char* path, bool isGreen, void (StaminaAlert::*clicked)());
    void UpdateAmount();
    void OnChanged(Message&) { UpdateContents(); }

    void OnBuyClicked();
    void OnVideoClicked();
    void OnLimitClicked();
    void OnCancelClicked();
};

}  // namespace game
