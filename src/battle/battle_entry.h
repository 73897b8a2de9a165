#pragma once
#include <cstdint>

#include "app/item_map.h"
#include "battle/battle_controller.h"
#include "battle/modes/dark_rush_battle_model.h"
#include "player/user_context.h"

namespace game {

struct TournamentPlayerModel;

// The way into a battle and out of it, for whoever starts one: the map, the tournament, the dark rush.
class BattleEntry : public UserGroup {
  public:
    using UserGroup::UserGroup;

    BattleController& Controller() { return m_controller; }

    // A stage; on some a new hero joins the player before.
    void EnterBattleLevel(int32_t stageID);
    // The tournament.
    void EnterBattleLevel(const TournamentPlayerModel& user, const TournamentPlayerModel& enemy);
    // False, and no try is begun, without a hero.
    bool EnterDarkRushLevel(DarkRushBattleModel::Try darkRush);

    // The player has seen the result and leaves. Others hear it as Battle_FightComplete.
    void QuitBattleLevel_PVE(int32_t stageID, bool isVictory);
    void QuitBattleLevel_PVP();
    void QuitBattleLevel_DarkRush(int32_t stageID, bool isMapOpen);

  private:
    void WelcomeNewHero(int32_t stageID);
    // The curtain falls; behind it the page builds the field and opens what belongs to it.
    void ShowBattle(const std::string& background, ItemMap parameters = {});
    void Leave(Message& complete);

    BattleController m_controller;
};

}  // namespace game
