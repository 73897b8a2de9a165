#include "engine/scene/component_type.h"
#include "explore/explore_controller.h"
#include "explore/page_paths.h"
#include "explore/views/journey_page.h"
#include "ui/alerts/pointer_close_event_com.h"

namespace game {

// The quests of the newest area that the player has found. They are a list like all others (QuestListView).
// Without an area it says what to do first.
class ExploreQuestPage : public JourneyPage {
  public:
    std::string GetPagePath() const override { return PagePaths::ExploreQuest; }

    void OnActivate() override {
        JourneyPage::OnActivate();
        if (auto* background = FindPart<PointerCloseEventCom>("background"))
            background->closeEvent = [this] { ClosePage(); };
        const bool hasLand = player<ExploreController>().GetNewestArea();
        ShowPart("content/noLand", !hasLand);
        ShowPart("content/tabview/TabBarViewController/Contents", hasLand);
    }
};

static const engine::RegisterComponent s_exploreQuestPage =
    engine::ComponentFields<ExploreQuestPage>("ExploreQuestPage");

}  // namespace game
