#pragma once
#include "battle/team/formation_edit_view_model.h"
#include "player/user_context.h"

namespace game {

// What the editors of the player's teams begin with. Which places are open stands in PBBattlePositionConfig
// and PBPetFieldConfig.
class TeamEditors : public UserGroup {
  public:
    using UserGroup::UserGroup;

    // A stage team: the first for 0, else the second.
    FormationEditViewModel GetPVEHeroFormationEditViewModel(int group) const;
    // All places of the tournament are open.
    FormationEditViewModel GetTournamentFormationEditViewModel() const;
    // PVE, PVP or DarkRush.
    FormationEditViewModel GetPetFormationEditViewModel(BattleType battleType) const;
};

}  // namespace game
