#pragma once
#include <cstdint>

#include "battle/modes/battle_model.h"

namespace game {

// A stage of the level map: the player's team against waves of monsters, and on some stages his second team
// against more of them. He has lost when his team on the field has fallen.
class PVEBattleModel : public BattleModel {
  public:
    explicit PVEBattleModel(int32_t stageID);

    void InitUserFormationHandle() override;
    void InitEnemyFormationHandle() override;
    void UserFormationAllDieHandle() override;
    void EnemyFormationAllDieHandle() override;
    // Of all teams.
    int32_t GetSurviveCount() override { return surviveCount; }

    int32_t currentHeroRound = 0;  // the second team fights in 1
    int32_t maxHeroRound = 1;
    int32_t surviveCount = 0;

  private:
    void NextWave();
    void SecondTeam();
    void OnBattleWinFinish();

    Pets m_pets;
    Ids m_bandPets;
};

}  // namespace game
