#pragma once
#include <string>

#include "ui/alerts/base_alert_component.h"

namespace game {

struct CommonRuleDescAlertModel : BaseAlertComModel {
    std::string tipsName;  // a line above the rules
    std::string desc;
};

// The rules of a feature, behind its "i" button: a long text to scroll.
class CommonRuleDesc : public BaseAlertComponent {
  public:
    static AlertPageModel GenAlertPageModel(const std::string& title, const std::string& tipsName,
                                            const std::string& desc);

    void UpdateContents() override;
};

}  // namespace game
