/*
 * Takes actors off the field when their health is gone. DIE_Trigger removes the actor at once or,
 * while a buff delays his death, only marks him; DIE_DelayDead_Handle removes a marked actor once
 * that buff no longer holds him. Both take him out of his formation and the sort list before they
 * pack the Die command, whose last argument tells the two ways apart.
 */
#include "battle/engine/rules/die_rules.h"

#include "battle/engine/commands/battle_commands.h"
#include "battle/engine/rules/battle_field_ai_controller.h"

namespace game {

bool DieRules::DIE_CheckFormationState(const BaseActorModel& targetActor) {
    return rules().battle.FormationOf(targetActor.GetGroup()).Has(targetActor);
}

bool DieRules::DIE_Trigger(BaseActorModel& targetActor) {
    // A repeated call for the same actor ends here, since the first took him out of his formation.
    if (!DIE_CheckFormationState(targetActor) || targetActor.hasDiedIntervening) return false;
    if (rules().BUFF_DelayDead_Determine(targetActor)) {
        targetActor.SetDalayDeadState(true);
        return false;
    }

    BattleField& battle = rules().battle;
    battle.FormationOf(targetActor.GetGroup()).Remove(targetActor);
    for (BaseActorModel* ally : battle.FormationOf(targetActor.GetGroup()))
        rules().BUFF_Intervene_DeadHandle_RemoveBuff(targetActor, *ally);
    battle.RemoveActorFromSortList(targetActor);
    battle.Commands().Pack<ColddownUpdateCommand>(targetActor.GetID(), ColddownUpdateCommand::NEVER, 0);
    battle.Commands().Pack<IBaseCommand>(CommandID::Die, &targetActor, false);
    return true;
}

void DieRules::DIE_DelayDead_Handle(BaseActorModel& targetActor) {
    if (!targetActor.GetDelayDeadState() || rules().BUFF_DelayDead_Determine(targetActor)) return;
    if (!DIE_CheckFormationState(targetActor)) return;
    BattleField& battle = rules().battle;
    battle.FormationOf(targetActor.GetGroup()).Remove(targetActor);
    battle.RemoveActorFromSortList(targetActor);
    battle.Commands().Pack<IBaseCommand>(CommandID::Die, &targetActor, true);
}

}  // namespace game
