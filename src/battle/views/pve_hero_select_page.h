#pragma once
#include <functional>
#include <memory>
#include <string>

#include "battle/battle_type.h"
#include "ui/base_page.h"

namespace game {

class HeroTeamEdit;
class Message;

// The player's heroes, below the team that is being changed: all of them, or one class. It changes nothing
// itself; its host decides what becomes of a hero who was touched.
class PVEHeroSelectPage : public BasePage {
  public:
    using Team = std::shared_ptr<const HeroTeamEdit>;

    std::function<void(const std::string& heroId, bool isUsed)> onSelected;

    std::string GetPagePath() const override;
    // "Formation" is the Team; "BattleType"; "SelectGroup" tells which of the two stage teams it is.
    void SetParams(const UiParams& uiParams) override;
    void OnActivate() override;
    void OnDeactivate() override;

    // Whoever is in the team is marked: called after each change.
    void UpdateHeroes();

  private:
    void OnClassTypeChanged(Message& message);
    void ShowClass(int32_t classType);

    Team m_team;
    BattleType m_battleType = BattleType::PVE;
    int m_selectGroup = 0;
    int32_t m_selectedClassType = 0;  // all
};

}  // namespace game
