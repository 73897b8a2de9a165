#pragma once
#include "steps/step_alert_model.h"
#include "ui/alerts/base_alert_component.h"

namespace game {

class CommonButton;
class Message;

struct StepAlertContent : BaseAlertComModel {
    StepAlertModel steps;
    bool canChoose = false;  // before level 10 there is only the plain way
};

// Tells what the player has walked and what it is worth, and lets him choose how to turn it into energy: as
// it is, with a video, or for gems. He leaves it by choosing.
class StepAlert : public BaseAlertComponent {
  public:
    // Shows the offer; in the open alert, if there is one.
    static void OpenAlert(const StepAlertModel& offer);
    static void CloseStepAlert();

    void OnActivate() override;
    using BaseAlertComponent::UpdateContents;
    void UpdateContents() override;

  private:
    CommonButton* SetupButton(const char* path, bool isGreen, void (StepAlert::*clicked)());
    void ShowVideoButton();
    void ShowPayButton();

    void OnClickedOkButton();
    void OnClickedWatchAdButton();
    void OnClickedPayButton();
    void OnStepModelUpdateMessage(Message& message);
    void OnAdStateRefresh(Message&) { UpdateContents(); }
    void OnConverted(Message& message);

    CustomDouble m_energyBefore;
};

}  // namespace game
