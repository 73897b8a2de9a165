#pragma once
#include <memory>
#include <string>

#include "app/custom_double.h"
#include "battle/battle_type.h"
#include "ui/base_view.h"

namespace game {

class HeroTeamEdit;
class PVEHeroSelectPage;

// The heroes of a team and their places, on the page of teams. Nothing is kept until the player saves it.
class PVEBattleCharacterContentView : public BaseView {
  public:
    // One of the two stage teams, or that of the tournament. Without an opponent his power is 0.
    void UpdateContent(BattleType battleType, int group, CustomDouble opponentPower);
    void OnActivate() override;
    void OnDeactivate() override;
    void CloseSelectPage();

  private:
    void ShowTeam();
    void ShowFigures();
    void ShowGroups();
    void ChooseGroup(int group);

    void OnPlaceClicked(int slot);
    void OnSelectPageHeroSelected(const std::string& heroId, bool isUsed);
    void OnClickButtonSaved();
    void ShowHerosPannel();
    PVEHeroSelectPage* GetSelectPage() const;

    BattleType m_battleType = BattleType::PVE;
    int m_group = 0;
    std::shared_ptr<HeroTeamEdit> m_team;
};

}  // namespace game
