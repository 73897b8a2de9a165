#pragma once
#include <cstdint>

#include "battle/modes/battle_model.h"

namespace Torvane::Game {
class PBSpecialBattleConfig;
}

namespace game {

// The battle that opens the game, with heroes whom nobody owns yet. It brings nothing, whoever wins.
class SplashBattleModel : public BattleModel {
  public:
    explicit SplashBattleModel(int32_t stageID);

    void InitUserFormationHandle() override;
    void InitEnemyFormationHandle() override;
    void UserFormationAllDieHandle() override;
    void EnemyFormationAllDieHandle() override { UserFormationAllDieHandle(); }

  private:
    using Side = Torvane::Game::PBSpecialBattleConfig;
    static const Side& FindSide(int32_t combatTeamID);

    const Side& m_userBattleConfig;
    const Side& m_enemyBattleConfig;
    Pets m_petModels;
    Ids m_petBandIds;
};

}  // namespace game
