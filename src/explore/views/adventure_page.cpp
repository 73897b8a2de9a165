/*
 * Shows the page of the journeys and leads from it to the quests and the rules. OnActivate binds
 * the two buttons, of which one opens another page and the other an alert; OnStart switches on the
 * check that renews journeys. Both call JourneyPage first, so that its part is done before theirs.
 */
#include "app/texts.h"
#include "engine/scene/component_type.h"
#include "explore/page_paths.h"
#include "explore/views/journey_page.h"
#include "player/timed_checks.h"
#include "ui/alerts/alert_tag_identifies.h"
#include "ui/alerts/base_alert.h"
#include "ui/alerts/common_rule_desc.h"
#include "ui/page_manager.h"

namespace game {
namespace {

constexpr const char *QUESTS = "content/content/task", *RULES = "content/content/rule";

void ShowRules() {
    BaseAlert::ShowAlert(
        CommonRuleDesc::GenAlertPageModel(GetText("adventure.rule.title"), GetText("adventure.rule.tips"),
                                          GetText("adventure.rule.desc")),
        AlertTagIdentifies::EXPLORE_RULE);
}

}  // namespace

// The journeys: their map, their quests and their rules.
class AdventurePage : public JourneyPage {
  public:
    std::string GetPagePath() const override { return PagePaths::Adventure; }

    void OnActivate() override {
        JourneyPage::OnActivate();
        BindClick(QUESTS, [] { PageManager::OpenPage(PagePaths::ExploreQuest); });
        BindClick(RULES, &ShowRules);
    }
    // From the first visit on, other journeys come twice a day.
    void OnStart() override {
        JourneyPage::OnStart();
        player<TimedChecks>().CheckExploreTimer(true);
    }
};

// Nothing here reads this object: constructing it at the start of the program is what registers
// the page under its name.
static const engine::RegisterComponent s_adventurePage =
    engine::ComponentFields<AdventurePage>("AdventurePage");

}  // namespace game
