#pragma once
#include "steps/watch_rewards.h"
#include "ui/alerts/base_alert_component.h"

namespace game {

struct AppleWatchRewardContent : BaseAlertComModel {
    AppleWatchRewardModel gifts;
};

// Shows what the chests of the player's watch have brought.
class AppleWatchReward : public BaseAlertComponent {
  public:
    // Takes the place of an earlier one.
    static void OpenAlert(const AppleWatchRewardModel& gifts);

    void OnActivate() override;
    using BaseAlertComponent::UpdateContents;
    void UpdateContents() override;

  private:
    void OnClickedSureButton();
};

}  // namespace game
