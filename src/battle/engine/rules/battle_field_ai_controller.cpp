/*
 * Copies both formations for a step, has each actor in them forget his removed buffs, and rolls
 * chances on the battle's dice up to CHANCE_SCALE.
 */
#include "battle/engine/rules/battle_field_ai_controller.h"

#include "engine/base/dice.h"

namespace game {

void BattleFieldAIController::TakeSnapshots() {
    _calculateUserFormation = battle.UserFormations();
    _calculateEnemyFormation = battle.EnemyFormations();
    for (const ActorMap* side : {&_calculateUserFormation, &_calculateEnemyFormation}) {
        for (BaseActorModel* actor : *side) actor->ForgetRemovedBuffs();
    }
}

double BattleFieldAIController::RollChance() { return double(battle.Dice().Real(0, CHANCE_SCALE)); }

}  // namespace game
