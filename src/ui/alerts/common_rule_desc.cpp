#include "ui/alerts/common_rule_desc.h"

#include "engine/scene/component_type.h"
#include "engine/ui/text.h"

namespace game {

AlertPageModel CommonRuleDesc::GenAlertPageModel(const std::string& title, const std::string& tipsName,
                                                 const std::string& desc) {
    auto rules = std::make_shared<CommonRuleDescAlertModel>();
    rules->tipsName = tipsName;
    rules->desc = desc;
    AlertPageModel alert;
    alert.title = title;
    alert.range = {0, 0, 690, 1000};
    alert.frameAnchorMin = {0.04f, 0.07f};
    alert.frameAnchorMax = {0.96f, 0.93f};
    alert.bundleName = "ab_ui.ab";
    alert.templateName = "CommonRuleDesc";
    alert.model = rules;
    return alert;
}

void CommonRuleDesc::UpdateContents() {
    const auto rules = GetModel<CommonRuleDescAlertModel>();
    if (!rules) return;
    SetText("content/info/Text", rules->tipsName);
    SetText("content/Scroll View/Viewport/ContentText", rules->desc);
}

static const engine::RegisterComponent s_commonRuleDesc =
    engine::ComponentFields<CommonRuleDesc>("CommonRuleDesc");

}  // namespace game
