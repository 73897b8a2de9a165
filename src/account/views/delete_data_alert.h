#pragma once
#include <functional>
#include <memory>
#include <string>

#include "rewards/views/collect_reward_page.h"
#include "ui/alerts/base_alert_component.h"
#include "ui/page_manager.h"

namespace game {

struct DeleteDataAlertModel : BaseAlertComModel {
    std::function<void()> okAction;  // closes the alert, too
    CollectRewardViewModel awards;
};

// Tells the player that something of his is gone for good, and what he gets in its place.
class DeleteDataAlert : public BaseAlertComponent {
  public:
    static inline const PageManager::Tag TAG;  // none: there is only ever one

    static void OpenAlert(const std::string& title, std::shared_ptr<DeleteDataAlertModel> alertmodel);

    void UpdateContents() override;
};

}  // namespace game
