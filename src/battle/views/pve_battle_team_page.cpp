#include "app/identifies.h"
#include "battle/page_paths.h"
#include "battle/views/pve_battle_character_content_view.h"
#include "battle/views/team_page.h"
#include "engine/scene/component_type.h"
#include "home/door.h"
#include "player/flag_model.h"
#include "player/stored_feature.h"
#include "player/user_context.h"
#include "player/user_model.h"
#include "ui/page_manager.h"

namespace game {

// The teams for stages and for the tournament.
class PVEBattleTeamPage : public TeamPage {
  public:
    std::string GetPagePath() const override { return PagePaths::PVEBattleTeam; }

    // All may be missing: "TeamBattleType", "TeamPower" (the opponent's), "TeamGroupSelect" (0 or 1).
    void SetParams(const UiParams& uiParams) override {
        TeamPage::SetParams(uiParams);
        const auto battleType = uiParams.Get<BattleType>(Identifies::TEAM_BATTLE_TYPE);
        if (auto* heroes = FindPart<PVEBattleCharacterContentView>(HEROES))
            heroes->UpdateContent(battleType, uiParams.Get<int32_t>(Identifies::TEAM_GROUP_SELECT),
                                  uiParams.Get<CustomDouble>(Identifies::TEAM_POWER));
        ShowPets(battleType);
    }
    void OnActivate() override {
        TeamPage::OnActivate();
        FlagModel& flags = AppState::CurrentUserContext()->model().flagModel;
        if (std::exchange(flags.hasEnterTeamPage, true)) return;
        STORED_FLAGS.save(AppState::CurrentUserContext()->model());
    }
};

static const engine::RegisterComponent s_pVEBattleTeamPage =
    engine::ComponentFields<PVEBattleTeamPage>("PVEBattleTeamPage");
static const Door s_team(Place::Team, [](const ItemMap& params) {
    PageManager::OpenPage(PagePaths::PVEBattleTeam, params);
});

}  // namespace game
