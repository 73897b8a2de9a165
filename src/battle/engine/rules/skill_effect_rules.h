#pragma once
#include <cstdint>
#include <vector>

#include "battle/engine/rules/field_group.h"

namespace Torvane::Game {
class PBActiveSkillConfig;
class PBBuffConfig;
}  // namespace Torvane::Game

namespace game {

class ActorMap;
class BaseActorModel;

// What skills do to those they reach, and how actors receive the buffs that come with them.
class SkillEffectRules : public FieldGroup<SkillEffectRules> {
  public:
    using Skill = Torvane::Game::PBActiveSkillConfig;

    // A skill acts on its targets, one after the other. An unknown kind does nothing.
    void SKILL_TakeEffect(BaseActorModel& caster, const Skill& skill, const std::vector<int32_t>& targets,
                          const ActorMap& side);

    // The buffs that a skill gives by chance, each by its own roll, and those that it always gives.
    void SKILL_BuffHandle(BaseActorModel& source, BaseActorModel& target, const Skill& skill, bool isActive);
    void SKILL_BUFFHandle_Parameter(BaseActorModel& source, BaseActorModel& target, const Skill& skill,
                                    bool isActive);

  private:
    using Buff = Torvane::Game::PBBuffConfig;
    struct Effect;

    // --- the steps that effects are made of
    void Damage(BaseActorModel& caster, BaseActorModel& target, const Skill& skill);
    void Heal(BaseActorModel& caster, BaseActorModel& target, const Skill& skill);
    void GiveBuffs(BaseActorModel& caster, BaseActorModel& target, const Skill& skill);
    void GiveFixedBuffs(BaseActorModel& caster, BaseActorModel& target, const Skill& skill);
    void SKILL_DisperseBuff(BaseActorModel& caster, BaseActorModel& target, const Skill& skill);
    void SKILL_EatBuffHandle(BaseActorModel& caster, BaseActorModel& target, const Skill& skill);
    void SKILL_ClearColddown(BaseActorModel& caster, BaseActorModel& target, const Skill& skill);
    void PayHealth(BaseActorModel& caster, BaseActorModel& target, const Skill& skill);

    // --- buffs arrive
    void SKILL_ActiveBuff(BaseActorModel& source, BaseActorModel& target, const Buff& buff, bool isActive);
    bool SKILL_ReceiveBuff(BaseActorModel& source, BaseActorModel& target, const Buff& buff);
    void MakeRoomOnSide(const BaseActorModel& source, const BaseActorModel& target, const Buff& buff);
    bool SKILL_ReuseExitBuff(BaseActorModel& source, BaseActorModel& target, const Buff& buff);
    bool HasRoomFor(const BaseActorModel& target, const Buff& buff);
};

}  // namespace game
