/*
 * Carries a round through its phases by calling the shared rules in a fixed order. The begin, turn
 * and end of a round each take snapshots of both sides first and handle deaths on those, while
 * preparing a round and healing at its end walk the live sides. Commands gather in one pack as the
 * rules act, and these phases close by sending it.
 */
#include "battle/engine/rules/step_rules.h"

#include "battle/engine/commands/battle_commands.h"
#include "battle/engine/rules/battle_field_ai_controller.h"
#include "proto/battle_config.pb.h"

namespace game {

void StepRules::STEP_AllForamtionInitComplete(const ActorMap& side) {
    rules().TakeSnapshots();
    for (BaseActorModel* actor : side) {
        rules().SKILL_BeforeBattle_Handle(*actor);
        rules().SKILL_UpdateSortestColddownTime(*actor);
        // Health is reset after the actor's own skills have acted, so it starts from the state
        // they leave.
        actor->ResetCurrentHp();
    }
}

void StepRules::STEP_RoundBeginPrepare() {
    BattleField& battle = rules().battle;
    battle.Commands().Pack<NewRoundUpdateCommand>(battle.GetUserRoundContentInfo(),
                                                  battle.GetEnemyRoundContentInfo(), battle.circleIndex);
    for (const ActorMap* side : {&battle.UserFormations(), &battle.EnemyFormations()}) {
        for (BaseActorModel* actor : *side) {
            STEP_ActorNewCircleBegin(*actor);
            battle.Commands().Pack<BuffUpdateCommand>(CommandID::NewRound, *actor, true);
        }
    }
    battle.Commands().SendCurrentPackMessage();
}

void StepRules::STEP_ActorNewCircleBegin(BaseActorModel& actor) {
    actor.RemoveBuffs([](const BuffModel& buff) { return buff.IsInvalid(); });
    for (const auto& buff : actor.GetBuffModels()) buff->RefreshEnableState();

    actor.AddSufferRound(1);
    // A turn raises the dispose time and a new round the suffer round, so a gap of 1 is normal
    // here. With 4 rounds and 2 turns the gap is 2: the last turn never came, so the count goes up
    // to 3 and the cooldowns are handled in its place.
    const bool missedTurn = actor.GetSufferRound() - actor.GetDisposeTime() > 1;
    if (!missedTurn) return;
    actor.AddDisposeTime(1);
    rules().SKILL_ColddownTimeHandle(actor);
}

bool StepRules::STEP_RoundBegin() {
    rules().TakeSnapshots();
    const ActorMap& users = rules().SnapshotOf(ActorGroup::User);
    const ActorMap& enemies = rules().SnapshotOf(ActorGroup::Enemy);
    // Both results are stored before they are joined, as a call inside || would skip the users
    // whenever an enemy had suffered. Both sides also go through this before any death is handled.
    const bool enemiesSuffered = rules().BUFF_DecreaseHealPoint_Determine(enemies);
    const bool usersSuffered = rules().BUFF_DecreaseHealPoint_Determine(users);
    rules().BUFF_Intervene_DeadHandle(users);
    rules().BUFF_Intervene_DeadHandle(enemies);
    rules().battle.Commands().SendCurrentPackMessage();
    return enemiesSuffered || usersSuffered;
}

void StepRules::STEP_ActorDispose(BaseActorModel& actor) {
    rules().TakeSnapshots();
    actor.AddDisposeTime(1);
    // Cooldowns and layer buffs come before the look at the stun, so a stunned actor goes through
    // them too.
    rules().SKILL_ColddownTimeHandle(actor);
    rules().BUFF_SetLayerBuffModelInformation(SkillLayer::Dispose, actor);
    rules().BUFF_SetLayerBuffModelInformation(SkillLayer::DisposeAndReceiveDamage, actor);

    const bool isStunned = rules().BUFF_StableControl_Determine(actor);
    if (!isStunned && !CastSkill(actor)) rules().ATTACK_WithoutSkill(actor);

    rules().BUFF_Intervene_DeadHandle(rules().SnapshotOf(ActorGroup::User));
    rules().BUFF_Intervene_DeadHandle(rules().SnapshotOf(ActorGroup::Enemy));
    rules().battle.Commands().SendCurrentPackMessage();
}

// A skill that waits for something goes first, and silence doesn't stop it.
bool StepRules::CastSkill(BaseActorModel& actor) {
    // A confused actor gets no skill at all; false sends it to the plain attack in
    // STEP_ActorDispose.
    if (rules().BUFF_Confusion_Determine(actor)) return false;
    BattleActiveSkillModel* skill = rules().SKILL_ConditionTrigger_SkillDetermineResult(actor);
    if (!skill && !rules().BUFF_Silent_Determine(actor))
        skill = rules().SKILL_ActiveLoop_SkillDetermineResult(rules().battle.circleIndex, actor);
    if (!skill) return false;

    if (rules().battle.isAuto || skill->config->manualcastskill() == 0)
        rules().SKILL_AutoActiveDetermine(actor, *skill);
    else
        rules().SKILL_NotAutoActiveDetermine(actor, *skill);
    return true;
}

bool StepRules::STEP_RoundEnd() {
    rules().TakeSnapshots();
    const ActorMap& users = rules().SnapshotOf(ActorGroup::User);
    const ActorMap& enemies = rules().SnapshotOf(ActorGroup::Enemy);
    rules().BUFF_DelayDead_Account(enemies);
    rules().BUFF_DelayDead_Account(users);
    rules().BUFF_Intervene_DeadHandle(enemies);
    rules().BUFF_Intervene_DeadHandle(users);

    BattleField& battle = rules().battle;
    // Read before the send, as commands waiting in the pack are the sign that something was shown
    // here.
    const bool somebodyLeft = battle.Commands().GetPackCount() > 0;
    battle.Commands().SendCurrentPackMessage();
    // Healing walks the live sides, not the snapshots, which were taken before the deaths above.
    const bool usersHealed = rules().BUFF_IncreaseHealPoint_Determine(battle.UserFormations());
    const bool enemiesHealed = rules().BUFF_IncreaseHealPoint_Determine(battle.EnemyFormations());
    battle.Commands().SendCurrentPackMessage();
    return usersHealed || enemiesHealed || somebodyLeft;
}

}  // namespace game
