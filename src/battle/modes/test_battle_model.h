#pragma once
#include <cstdint>

#include "battle/modes/battle_model.h"

namespace game {

// A battle for developers, which needs no player: two teams of four, made by dice.
class TestBattleModel : public BattleModel {
  public:
    explicit TestBattleModel(int32_t stageID);

    void InitUserFormationHandle() override;
    void InitEnemyFormationHandle() override;
    void UserFormationAllDieHandle() override;
    void EnemyFormationAllDieHandle() override { UserFormationAllDieHandle(); }

    // A hero who can be put on the field, with skills to choose from. Some come with a pet's buff.
    struct Fighter {
        int32_t heroID;
        Ids skills = {};
        Ids petBuffs = {};
    };
    // By the number of the hero; 14 has a second set of skills, which is under 114.
    static const Fighter& FindFighter(int32_t number);
    // Gives him between one and all but one of his skills.
    void AddFighter(const Fighter& fighter, ActorGroup group, int32_t position);

  private:
    void AddTeam(const Fighter& fighter, ActorGroup group);

    int32_t TEST_randomLevel;
    int32_t TEST_randomStar;
};

// As many as a field can hold, for pictures and measurements: four heroes, six monsters, and a pet on either
// side.
class FullBattleModel : public TestBattleModel {
  public:
    explicit FullBattleModel(int32_t stageID);

    void InitUserFormationHandle() override;
    void InitEnemyFormationHandle() override;
};

}  // namespace game
