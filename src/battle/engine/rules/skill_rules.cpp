/*
 * Decides which skill an actor casts, when and on whom, and leaves the effect to SKILL_TakeEffect.
 * The two methods that determine a skill pick one at random among those that are ready.
 * SKILL_AutoActiveDetermine casts a skill at once, while SKILL_NotAutoActiveDetermine offers
 * targets and pauses the battle, and SKILL_NotAutoSelectComplete carries on with the player's
 * choice. Both ways meet in Cast, which starts the cooldown before the effect. Answers to a last
 * blow go through SKILL_DAMAGE_Handle instead, which keeps a record of the running chain so that
 * they can't set each other off without end.
 */
#include "battle/engine/rules/skill_rules.h"

#include <algorithm>

#include "battle/engine/battle_selector_rule.h"
#include "battle/engine/commands/battle_commands.h"
#include "battle/engine/rules/battle_field_ai_controller.h"
#include "battle/engine/skill_defines.h"
#include "engine/base/dice.h"
#include "proto/battle_config.pb.h"

namespace game {
namespace {

using Defines = BattleFieldSkillDefines;
using Torvane::Game::PBActiveSkillConfig;

bool IsReady(const BattleActiveSkillModel& skill) { return skill.currentColdRound < 1; }

bool IsWithinCastLimit(const ConditionTriggerSkillModel& skill) {
    const int32_t limit = skill.config->casttimelimit();
    // A limit of 0 means no limit. With a limit of 2 the skill is available while castTimes is 0
    // or 1.
    return limit == 0 || skill.castTimes < limit;
}

bool CountsDeaths(const PBActiveSkillConfig& skill) {
    return skill.triggerconditiontype() == Defines::TRIGGER_SKILL_CHECK_DEAD_ALLY_FORMATION ||
           skill.triggerconditiontype() == Defines::TRIGGER_SKILL_CHECK_DEAR_ENEMY_FORMATION;
}

int32_t DeathsNeeded(const PBActiveSkillConfig& skill) {
    // Never below 1, because SKILL_ReleasedSkill divides by it, and because a need of 0 would be
    // met without any new death.
    return std::max(1, skill.triggerconditionparametera());
}

// One of those that are ready, each with the same chance, or nothing.
template <class Skill, class IsReady>
Skill* PickOne(std::vector<Skill>& skills, engine::Dice& dice, const IsReady& isReady) {
    // The first pass counts, the second walks to the chosen one, so isReady has to answer the same
    // both times. The number drawn must stay below count, or find_if would reach the end and its
    // result couldn't be dereferenced.
    const auto count = int32_t(std::count_if(skills.begin(), skills.end(), isReady));
    if (count == 0) return nullptr;
    int32_t nth = dice.Int(0, count);
    // nth only goes down at skills that are ready. If those at 0, 2 and 5 are ready and nth is 1,
    // the skill at 0 lowers it to 0 and the one at 2 is taken. The pointer leads into the actor's
    // own vector and holds only while that isn't reallocated.
    return &*std::find_if(skills.begin(), skills.end(),
                          [&](const Skill& skill) { return isReady(skill) && nth-- == 0; });
}

}  // namespace

// --- waiting

void SkillRules::SKILL_ColddownTimeHandle(BaseActorModel& actor) {
    const auto count = [](BattleActiveSkillModel& skill) {
        if (skill.currentColdRound > 0) --skill.currentColdRound;
    };
    std::for_each(actor.GetConditionTriggerSkillModels().begin(),
                  actor.GetConditionTriggerSkillModels().end(), count);
    std::for_each(actor.GetActiveLoopSkillModels().begin(), actor.GetActiveLoopSkillModels().end(), count);
    // Comes after the counting, so that the wait it reports is already one round shorter.
    SKILL_UpdateSortestColddownTime(actor);
}

void SkillRules::SKILL_UpdateSortestColddownTime(BaseActorModel& actor) {
    // Stays NEVER, with a span of 0, if the actor has no skill that the player casts by hand.
    int32_t soonest = ColddownUpdateCommand::NEVER;
    int32_t span = 0;
    for (const ActiveLoopSkillModel& skill : actor.GetActiveLoopSkillModels()) {
        if (skill.config->manualcastskill() == 0) continue;
        // Until its first round a skill's wait is measured from beginCastRound and its cooldown is
        // left aside. With a dispose time of 1 and a beginCastRound of 3, left is 2 and span is 3.
        const bool waitsForFirst = actor.GetDisposeTime() < skill.beginCastRound;
        const int32_t left =
            waitsForFirst ? skill.beginCastRound - actor.GetDisposeTime() : skill.currentColdRound;
        // On a tie the earlier skill stays, and with it its span.
        if (left >= soonest) continue;
        soonest = left;
        span = waitsForFirst ? skill.beginCastRound : skill.config->castcooldowntime();
    }
    rules().battle.Commands().Pack<ColddownUpdateCommand>(actor.GetID(), soonest, span);
}

// --- choosing

BattleActiveSkillModel* SkillRules::SKILL_ConditionTrigger_SkillDetermineResult(BaseActorModel& actor) {
    return PickOne(actor.GetConditionTriggerSkillModels(), rules().battle.Dice(),
                   [&](const ConditionTriggerSkillModel& skill) {
                       return IsReady(skill) && IsWithinCastLimit(skill) && IsConditionMet(actor, skill) &&
                              SKILL_ActiveLoopCondiction(actor, *skill.config);
                   });
}

BattleActiveSkillModel* SkillRules::SKILL_ActiveLoop_SkillDetermineResult(int32_t currentCircle,
                                                                          BaseActorModel& actor) {
    return PickOne(actor.GetActiveLoopSkillModels(), rules().battle.Dice(),
                   [&](const ActiveLoopSkillModel& skill) {
                       // The circle is raised by one for the comparison: a skill with a
                       // beginCastRound of 3 can first be chosen when currentCircle is 2.
                       return currentCircle + 1 >= skill.beginCastRound && IsReady(skill) &&
                              SKILL_ActiveLoopCondiction(actor, *skill.config);
                   });
}

bool SkillRules::SKILL_ActiveLoopCondiction(const BaseActorModel& actor, const PBActiveSkillConfig& skill) {
    // A skill of this type needs a health share strictly above skillparameterd; an equal share
    // isn't enough.
    if (skill.activeskilltype() == Defines::SKILL_DES_HEAL_POINT_BUFF_TYPE &&
        !(actor.GetHealthShare() > skill.skillparameterd()))
        return false;
    // This rule leaves out the caster, so on a side of one there would be nobody to choose.
    return skill.targetselectionrule() != BattleSelectorRule::SELECTOR_ALL_WITHOUT_MYSELF_NOT_REPEAT ||
           SKILL_GetReleaseTarget(actor, skill).size() > 1;
}

bool SkillRules::IsConditionMet(const BaseActorModel& actor, const ConditionTriggerSkillModel& skill) {
    if (skill.config->triggerconditiontype() == Defines::TRIGGER_SKILL_CHECK_HEAL_POINT)
        return actor.GetHealthShare() <= skill.config->triggerconditionparameterb();
    // parameterA holds the deaths that the skill has already answered. If it needs 2 and has
    // answered 2, a third death isn't enough but a fourth is. Other trigger types give false here,
    // among them TRIGGER_SKILL_CHECK_DEAD_SELF, which is left to SKILL_DAMAGE_Handle.
    return CountsDeaths(*skill.config) &&
           SKILL_GetParameterDeadCount(actor, skill) - skill.parameterA >= DeathsNeeded(*skill.config);
}

int32_t SkillRules::SKILL_GetParameterDeadCount(const BaseActorModel& actor,
                                                const ConditionTriggerSkillModel& skill) {
    const bool countsOwnSide =
        skill.config->triggerconditiontype() == Defines::TRIGGER_SKILL_CHECK_DEAD_ALLY_FORMATION;
    // True when both sides of the comparison agree: a user who counts his allies, or an enemy who
    // counts his opponents. The other two cases count the enemies.
    const bool countsUsers = countsOwnSide == (actor.GetGroup() == ActorGroup::User);
    const BattleField& battle = rules().battle;
    // The initial formations are needed because DieRules takes the dead out of the current ones.
    const auto& everybody = countsUsers ? battle.InitialUserFormation : battle.InitialEnemyFormation;
    return int32_t(std::count_if(everybody.begin(), everybody.end(),
                                 [](const auto* member) { return member->IsDie(); }));
}

// --- casting

const ActorMap& SkillRules::SKILL_GetReleaseTarget(const BaseActorModel& actor,
                                                   const PBActiveSkillConfig& skill) {
    // Static, because the method returns a reference that has to outlive the call.
    static const ActorMap NOBODY;
    if (skill.allyorenemy() == Defines::TARGET_ALLY) return rules().OwnSide(actor);
    return skill.allyorenemy() == Defines::TARGET_ENEMY ? rules().OtherSide(actor) : NOBODY;
}

std::vector<int32_t> SkillRules::SKILL_Active_Target(const BaseActorModel& actor,
                                                     const PBActiveSkillConfig& skill) {
    return BattleSelectorRule(rules().battle.Dice())
        .AUTO_PickTargetListByRule(skill.targetselectionrule(), SKILL_GetReleaseTarget(actor, skill).All(),
                                   actor, skill.targetselectionparameter());
}

int32_t SkillRules::SKILL_ReleasedSkill(BaseActorModel& actor, BattleActiveSkillModel& skill) {
    skill.currentColdRound = skill.config->castcooldowntime();
    SKILL_UpdateSortestColddownTime(actor);

    auto& conditionSkills = actor.GetConditionTriggerSkillModels();
    // Compared by address, to find out whether this is one of the actor's condition skills. A loop
    // skill isn't found, takes effect once and has no casts counted.
    const auto waiting = std::find_if(conditionSkills.begin(), conditionSkills.end(),
                                      [&](const auto& candidate) { return &candidate == &skill; });
    if (waiting == conditionSkills.end()) return 1;
    int32_t times = 1;
    if (CountsDeaths(*skill.config)) {
        const int32_t dead = SKILL_GetParameterDeadCount(actor, *waiting);
        // If 2 deaths are needed, 1 was answered and 6 are dead, the skill takes effect (6 - 1) /
        // 2 = 2 times. parameterA then becomes 6, so the odd death isn't carried over.
        times = (dead - waiting->parameterA) / DeathsNeeded(*skill.config);
        waiting->parameterA = dead;
    }
    waiting->castTimes += times;
    return times;
}

void SkillRules::Cast(BaseActorModel& actor, BattleActiveSkillModel& skill,
                      const std::vector<int32_t>& targets) {
    const ActorMap& side = SKILL_GetReleaseTarget(actor, *skill.config);
    // Has to come before the effects: it records the deaths so far, so those that this cast causes
    // count towards the next one. The number of repeats is also fixed here, and each repeat uses
    // the same targets.
    const int32_t times = SKILL_ReleasedSkill(actor, skill);
    for (int32_t time = 0; time < times; ++time)
        rules().SKILL_TakeEffect(actor, *skill.config, targets, side);
}

void SkillRules::SKILL_AutoActiveDetermine(BaseActorModel& actor, BattleActiveSkillModel& skill) {
    const std::vector<int32_t> targets = SKILL_Active_Target(actor, *skill.config);
    // Packed before the cast, so that the skill is announced ahead of the commands its effects
    // pack.
    rules().battle.Commands().Pack<ActiveSkillCommand>(actor, skill.config, targets);
    Cast(actor, skill, targets);
}

void SkillRules::SKILL_NotAutoActiveDetermine(BaseActorModel& actor, BattleActiveSkillModel& skill) {
    BattleField& battle = rules().battle;
    const ActorMap& side = SKILL_GetReleaseTarget(actor, *skill.config);
    const std::vector<int32_t> offered =
        BattleSelectorRule(battle.Dice())
            .NotAUTO_PickTargetListByRule(skill.config->targetselectionrule(), side.All(), actor);
    battle.Commands().Pack<ActiveSkillSelectCommand>(actor, offered, skill.config);
    battle.Commands().Pack<ActorChangeLayerCommand>(actor, false, false);
    // Each id is dereferenced without a check, so the selector may offer only members of this
    // side.
    for (const int32_t id : offered)
        battle.Commands().Pack<ActorChangeLayerCommand>(*side.Find(id), true, true);
    battle.isPause = true;
}

BattleActiveSkillModel* SkillRules::FindSkill(BaseActorModel& actor, const PBActiveSkillConfig& row) {
    for (ActiveLoopSkillModel& skill : actor.GetActiveLoopSkillModels())
        if (skill.config.get() == &row) return &skill;
    for (ConditionTriggerSkillModel& skill : actor.GetConditionTriggerSkillModels())
        if (skill.config.get() == &row) return &skill;
    return nullptr;
}

void SkillRules::SKILL_NotAutoSelectComplete(int32_t roleID, int32_t selectID,
                                             const std::vector<int32_t>& offered,
                                             const PBActiveSkillConfig& row) {
    BattleField& battle = rules().battle;
    // The role may be on either side. If he has left the field, or has no skill with this row,
    // nothing happens at all.
    BaseActorModel* actor = battle.UserFormations().Find(roleID);
    if (!actor) actor = battle.EnemyFormations().Find(roleID);
    BattleActiveSkillModel* skill = actor ? FindSkill(*actor, row) : nullptr;
    if (!skill) return;

    const ActorMap& side = SKILL_GetReleaseTarget(*actor, row);
    battle.Commands().Pack<IBaseCommand>(CommandID::ActorRestoreLayer, actor, true);
    // The list was made before the player chose, so somebody on it may be gone by now and is
    // passed over.
    for (const int32_t id : offered)
        if (const BaseActorModel* candidate = side.Find(id))
            battle.Commands().Pack<IBaseCommand>(CommandID::ActorRestoreLayer, candidate, true);
    // Sends the restored layers as a message of their own, ahead of the blow or the skill.
    battle.Commands().SendCurrentPackMessage();

    if (selectID == 0) {
        // Cast isn't reached this way, so the skill's cooldown doesn't start.
        rules().ATTACK_WithoutSkill(*actor);
    } else {
        // The caster may choose himself even when the skill's side is the other one, where
        // side.Find wouldn't find him.
        const BaseActorModel* selected = selectID == roleID ? actor : side.Find(selectID);
        if (!selected) return;
        const std::vector<int32_t> targets =
            BattleSelectorRule(battle.Dice())
                .NotAUTO_PickTargetListByRuleAfterSelect(row.targetselectionrule(), *actor, *selected,
                                                         offered, side.All(), row.targetselectionparameter());
        battle.Commands().Pack<ActiveSkillCommand>(*actor, skill->config, targets);
        Cast(*actor, *skill, targets);
    }
    // Follows the whole action, since whoever died taking a hit for somebody else stays until the
    // step ends. It comes before the last send, so that whatever it packs goes out with that
    // message.
    rules().BUFF_Intervene_DeadHandle(rules().SnapshotOf(ActorGroup::User));
    rules().BUFF_Intervene_DeadHandle(rules().SnapshotOf(ActorGroup::Enemy));
    battle.Commands().SendCurrentPackMessage();
}

// --- outside of turns

void SkillRules::SKILL_ForgetDeadOpponents(BaseActorModel& actor) {
    for (ConditionTriggerSkillModel& skill : actor.GetConditionTriggerSkillModels())
        if (skill.config->triggerconditiontype() == Defines::TRIGGER_SKILL_CHECK_DEAR_ENEMY_FORMATION)
            skill.parameterA = 0;
}

void SkillRules::SKILL_BeforeBattle_Handle(BaseActorModel& actor) {
    for (const BeforeBattleBeginModel& skill : actor.GetBeforeBattleSkillModels()) {
        if (skill.config->activeskilltype() != Defines::SKILL_BUFF_TYPE) continue;
        const ActorMap& side = SKILL_GetReleaseTarget(actor, *skill.config);
        for (const int32_t id : SKILL_Active_Target(actor, *skill.config)) {
            // Called directly rather than through SKILL_TakeEffect, whose steps pass false for
            // isActive.
            rules().SKILL_BuffHandle(actor, *side.Find(id), *skill.config, true);
            rules().SKILL_BUFFHandle_Parameter(actor, *side.Find(id), *skill.config, true);
        }
    }
}

ConditionTriggerSkillModel* SkillRules::SKILL_ConditionTrigger_CheckSelfDeadState(BaseActorModel& actor,
                                                                                  double damage) {
    // Damage equal to the remaining health already counts as a last blow.
    if (actor.GetCurrentHP() > damage) return nullptr;
    return PickOne(actor.GetConditionTriggerSkillModels(), rules().battle.Dice(),
                   [](const ConditionTriggerSkillModel& skill) {
                       return skill.config->triggerconditiontype() ==
                                  Defines::TRIGGER_SKILL_CHECK_DEAD_SELF &&
                              IsReady(skill) && IsWithinCastLimit(skill) && !skill.hasFired;
                   });
}

int32_t SkillRules::SKILL_DAMAGE_Handle(BaseActorModel& actor, double damage) {
    ConditionTriggerSkillModel* skill = SKILL_ConditionTrigger_CheckSelfDeadState(actor, damage);
    if (!skill) return -1;

    // Two such skills can deal each other's owners their last blow, again and again: each answers once.
    skill->hasFired = true;
    // Recorded before the effect runs, because its damage can lead back into this method for
    // another actor.
    m_firedInChain.push_back(skill);
    ++m_chainDepth;
    const std::vector<int32_t> targets = SKILL_Active_Target(actor, *skill->config);
    rules().SKILL_TakeEffect(actor, *skill->config, targets, SKILL_GetReleaseTarget(actor, *skill->config));
    ++skill->castTimes;
    // Only the outermost call clears the marks. If A's answer strikes down B, whose answer hits A
    // again, the depth is 2 and A's marked skill is left out. B's call returns to depth 1 and
    // leaves the marks alone; A's reaches 0 and frees both skills for the next blow.
    if (--m_chainDepth == 0) {
        for (ConditionTriggerSkillModel* fired : m_firedInChain) fired->hasFired = false;
        m_firedInChain.clear();
    }
    return skill->config->actionid();
}

}  // namespace game
