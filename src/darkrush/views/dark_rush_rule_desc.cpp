#include "darkrush/views/dark_rush_rule_desc.h"

#include "app/texts.h"
#include "engine/scene/component_type.h"

namespace game {

AlertPageModel DarkRushRuleDesc::GenAlertPageModel() {
    AlertPageModel alert{.title = GetText("darkrush.info.name"), .range = {0, 0, 690, 1000}};
    alert.bundleName = "ab_ui.ab";
    alert.templateName = "DarkRushRuleDesc";
    alert.model = std::make_shared<BaseAlertComModel>();
    return alert;
}

static const engine::RegisterComponent s_darkRushRuleDesc =
    engine::ComponentFields<DarkRushRuleDesc>("DarkRushRuleDesc");

}  // namespace game
