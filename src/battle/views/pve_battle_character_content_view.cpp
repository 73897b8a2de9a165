#include "battle/views/pve_battle_character_content_view.h"

#include "app/fixed_rules.h"
#include "battle/page_paths.h"
#include "battle/team/team_editors.h"
#include "engine/scene/component_type.h"
#include "engine/ui/text.h"
#include "player/dialogs.h"
#include "player/user_model.h"

namespace game {

void PVEBattleCharacterContentView::UpdateContent(BattleType battleType, int group,
                                                  CustomDouble opponentPower) {
    m_battleType = battleType;
    if (engine::Node* opponent = GetNode().Find("top_panel/shadow/opponent")) {
        opponent->SetActive(opponentPower > 0);
        if (auto* power = opponent->Find<engine::Text>("power")) power->SetText(opponentPower.ToString());
    }
    ChooseGroup(group);
}

FormationEditViewModel PVEBattleCharacterContentView::ReadTeam(int group) const {
    const TeamEditors& editors = player<TeamEditors>();
    return m_battleType == BattleType::PVP ? editors.GetTournamentFormationEditViewModel()
                                           : editors.GetPVEHeroFormationEditViewModel(group);
}

void PVEBattleCharacterContentView::SaveTeam() {
    player<TeamEditors>().SaveHeroTeam(Team(), Group());
    ShowTips("battle.team.saveCharacterSuccess");
}

int PVEBattleCharacterContentView::CountGroups() const {
    const int32_t difficulty = AppState::CurrentUserContext()->model().unlockedMaxDifficulty;
    return m_battleType == BattleType::PVE && difficulty >= FixedRules::SECOND_TEAM_DIFFICULTY ? 2 : 1;
}

const char* PVEBattleCharacterContentView::GetSelectPage() const { return PagePaths::PVEHeroSelect; }

UiParams PVEBattleCharacterContentView::GetSelectParameters() const {
    UiParams parameters;
    parameters.Set("SelectGroup", Group());
    parameters.Set("BattleType", m_battleType);
    return parameters;
}

static const engine::RegisterComponent s_pVEBattleCharacterContentView =
    engine::ComponentFields<PVEBattleCharacterContentView>("PVEBattleCharacterContentView");

}  // namespace game
