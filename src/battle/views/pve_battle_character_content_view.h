#pragma once
#include "app/custom_double.h"
#include "battle/battle_type.h"
#include "battle/views/hero_team_panel.h"

namespace game {

// The heroes of a stage team, or of the team for the tournament.
class PVEBattleCharacterContentView : public HeroTeamPanel {
  public:
    // One of the two stage teams. Without an opponent his power is 0.
    void UpdateContent(BattleType battleType, int group, CustomDouble opponentPower);

  private:
    FormationEditViewModel ReadTeam(int group) const override;
    void SaveTeam() override;
    int CountGroups() const override;
    const char* GetSelectPage() const override;
    UiParams GetSelectParameters() const override;

    BattleType m_battleType = BattleType::PVE;
};

}  // namespace game
