#pragma once
#include <memory>

#include "ui/alerts/base_alert_component.h"

namespace game {

struct SocialUserModel;

struct SocialPlayerInfoAlertModel : BaseAlertComModel {
    std::shared_ptr<SocialUserModel> socialModel;
};

// Another player: who he is, his heroes, his pets. A guild derives its own, for what may be done with a
// member.
class SocialPlayerInfo : public BaseAlertComponent {
  public:
    static AlertPageModel GenAlertPageModel(std::shared_ptr<SocialUserModel> player);

    void UpdateContents() override;
};

}  // namespace game
