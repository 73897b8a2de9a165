#pragma once
#include <cstdint>

#include "battle/engine/attribute_table.h"

namespace Torvane::Game {
class PBActiveSkillConfig;
class PBBuffConfig;
}  // namespace Torvane::Game

namespace game {

class BaseActorModel;

// What both sides gain in one blow, by AttribteTableType.
struct BlowBonuses {
    AttributeTable attack;
    AttributeTable defense;
};

// How much a blow, a skill or a buff takes or gives, before anything stands in its way. These read the
// attributes of two actors and change nothing; no result is rounded.
class DamageFormulas {
  public:
    // The share of an attack that defence holds off, up to three quarters. The same defence is worth less
    // against an attacker of a higher level.
    static double GetPhysicalDefenseRating(const BaseActorModel& attacker, const BaseActorModel& defender,
                                           const AttributeTable& defenseBonus);
    static double GetMagicDefenseRating(const BaseActorModel& attacker, const BaseActorModel& defender,
                                        const AttributeTable& defenseBonus);

    static double GetBasicAttackDamage(const BaseActorModel& attacker, const BaseActorModel& defender,
                                       const BlowBonuses& bonuses);
    // The elements come on top; each is only held off by its own defence.
    static double GetElementDamage(const BaseActorModel& attacker, const BaseActorModel& defender,
                                   const BlowBonuses& bonuses);
    static double GetActiveSkillAttackDamage(const BaseActorModel& attacker, const BaseActorModel& defender,
                                             const Torvane::Game::PBActiveSkillConfig& skill);

    // A heal is at most what the target lacks.
    static double GetActiveSkillHealCount(const BaseActorModel& target,
                                          const Torvane::Game::PBActiveSkillConfig& skill);
    static double GetBuffHealCount(const BaseActorModel& target, const Torvane::Game::PBBuffConfig& buff);
    static double GetBuffDamage(const BaseActorModel& source, const BaseActorModel& target,
                                const Torvane::Game::PBBuffConfig& buff);
};

}  // namespace game
