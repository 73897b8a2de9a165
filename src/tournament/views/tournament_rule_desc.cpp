#include "tournament/views/tournament_rule_desc.h"

#include "app/texts.h"
#include "engine/scene/component_type.h"

namespace game {

AlertPageModel TournamentRuleDesc::GenAlertPageModel() {
    AlertPageModel alert{.title = GetText("tournament.info.title"), .range = {0, 0, 690, 1000}};
    alert.frameAnchorMin = {0.04f, 0.07f};
    alert.frameAnchorMax = {0.96f, 0.93f};
    alert.bundleName = "ab_ui.ab";
    alert.templateName = "TournamentRuleDesc";
    alert.model = std::make_shared<BaseAlertComModel>();
    return alert;
}

static const engine::RegisterComponent s_tournamentRuleDesc =
    engine::ComponentFields<TournamentRuleDesc>("TournamentRuleDesc");

}  // namespace game
