#pragma once
#include <cstdint>
#include <vector>

#include "battle/engine/rules/field_group.h"

namespace Torvane::Game {
class PBActiveSkillConfig;
}

namespace game {

class ActorMap;
class BaseActorModel;
struct ActiveLoopSkillModel;
struct BattleActiveSkillModel;
struct ConditionTriggerSkillModel;

// Which skill an actor casts, when, and on whom. What it does then is told by SkillEffectRules.
class SkillRules : public FieldGroup<SkillRules> {
  public:
    // --- waiting
    void SKILL_ColddownTimeHandle(BaseActorModel& actor);
    // Tells how long it takes until the player can use a skill of this actor.
    void SKILL_UpdateSortestColddownTime(BaseActorModel& actor);

    // --- choosing: one of those that are ready, or nothing
    BattleActiveSkillModel* SKILL_ConditionTrigger_SkillDetermineResult(BaseActorModel& actor);
    BattleActiveSkillModel* SKILL_ActiveLoop_SkillDetermineResult(int32_t currentCircle,
                                                                  BaseActorModel& actor);

    // --- casting
    void SKILL_AutoActiveDetermine(BaseActorModel& actor, BattleActiveSkillModel& skill);
    // Asks the player for the target, and holds the battle until he has chosen.
    void SKILL_NotAutoActiveDetermine(BaseActorModel& actor, BattleActiveSkillModel& skill);
    // He has chosen: somebody of the list that he was offered, or 0 for a simple blow instead.
    void SKILL_NotAutoSelectComplete(int32_t roleID, int32_t selectID, const std::vector<int32_t>& offered,
                                     const Torvane::Game::PBActiveSkillConfig& skill);

    // --- outside of turns
    // The other side has been cleared: skills that count its dead begin anew.
    void SKILL_ForgetDeadOpponents(BaseActorModel& actor);
    // Skills that take effect when the actor's side enters the field.
    void SKILL_BeforeBattle_Handle(BaseActorModel& actor);
    // A damage is about to take all of the actor's health: a skill may answer first. Gives the action that
    // shows it, or -1.
    int32_t SKILL_DAMAGE_Handle(BaseActorModel& actor, double damage);

  private:
    const ActorMap& SKILL_GetReleaseTarget(const BaseActorModel& actor,
                                           const Torvane::Game::PBActiveSkillConfig& skill);
    std::vector<int32_t> SKILL_Active_Target(const BaseActorModel& actor,
                                             const Torvane::Game::PBActiveSkillConfig& skill);
    bool SKILL_ActiveLoopCondiction(const BaseActorModel& actor,
                                    const Torvane::Game::PBActiveSkillConfig& skill);
    bool IsConditionMet(const BaseActorModel& actor, const ConditionTriggerSkillModel& skill);
    int32_t SKILL_GetParameterDeadCount(const BaseActorModel& actor, const ConditionTriggerSkillModel& skill);
    // Starts the cooldown and tells how often the skill takes effect.
    int32_t SKILL_ReleasedSkill(BaseActorModel& actor, BattleActiveSkillModel& skill);
    void Cast(BaseActorModel& actor, BattleActiveSkillModel& skill, const std::vector<int32_t>& targets);
    ConditionTriggerSkillModel* SKILL_ConditionTrigger_CheckSelfDeadState(BaseActorModel& actor,
                                                                          double damage);

    static BattleActiveSkillModel* FindSkill(BaseActorModel& actor,
                                             const Torvane::Game::PBActiveSkillConfig& row);

    // Skills that have answered a last blow, until the first of that chain is done.
    std::vector<ConditionTriggerSkillModel*> m_firedInChain;
    int m_chainDepth = 0;
};

}  // namespace game
