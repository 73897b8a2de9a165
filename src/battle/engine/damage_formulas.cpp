/*
 * Turns the attributes of two actors and a row of config into raw amounts of damage or healing. A
 * blow adds a physical and a magical part, each cut by a rating of its own, while the elements
 * form a separate sum in which defence is subtracted instead of scaling the attack. Blows and
 * skills read attributes through Buffed, damage over time through Base, so the same pair of actors
 * can give different numbers. No state is kept between calls.
 */
#include "battle/engine/damage_formulas.h"

#include <algorithm>

#include "battle/engine/attribte_table_type.h"
#include "battle/engine/base_actor_model.h"
#include "battle/engine/buff_defines.h"
#include "proto/battle_config.pb.h"
#include "storage/column.h"

namespace game {
namespace {

using Type = AttribteTableType;

// However high the defence, at least a quarter of an attack gets through.
constexpr double HIGHEST_RATING = 0.75;

double Buffed(const BaseActorModel& actor, int32_t type) { return actor.GetAtrribteTableValue(type, false); }
double Base(const BaseActorModel& actor, int32_t type) { return actor.GetAtrribteTableValue(type, true); }

double Rating(double defense, double levelField) {
    // Defence 100 against a level field of 300 gives 100 / 400 = 0.25; defence 900 against 100
    // gives 0.9, which is cut to 0.75. A sum of zero or less gives 0, which also avoids dividing
    // by zero.
    const double sum = defense + levelField;
    return sum > 0 ? std::min(defense / sum, HIGHEST_RATING) : 0;
}

double PartOfBlow(const BaseActorModel& attacker, const AttributeTable& attackBonus, int32_t attackType,
                  double rating) {
    const double attack = Buffed(attacker, attackType) + attackBonus.Get(attackType);
    // Without this check a negative attack would take away from the other kind's part when the two
    // are added.
    return attack <= 0 ? 0 : attack * (1 - rating);
}

double PartOfDamageOverTime(const BaseActorModel& source, int32_t attackType, const BaseActorModel& target,
                            int32_t defenseType) {
    // Bonuses of a single blow play no part here. A base attack of 100 against a base defence of
    // 50 with a level field of 150 gives a rating of 0.25, so 75.
    return Base(source, attackType) *
           (1 - Rating(Base(target, defenseType), source.GetLevelField(attackType)));
}

}  // namespace

double DamageFormulas::GetPhysicalDefenseRating(const BaseActorModel& attacker,
                                                const BaseActorModel& defender,
                                                const AttributeTable& defenseBonus) {
    return Rating(Buffed(defender, Type::PhysicDefenseValue) + defenseBonus.Get(Type::PhysicDefenseValue),
                  attacker.GetLevelField(Type::PhysicAttackValue));
}

double DamageFormulas::GetMagicDefenseRating(const BaseActorModel& attacker, const BaseActorModel& defender,
                                             const AttributeTable& defenseBonus) {
    return Rating(Buffed(defender, Type::MagicDefenseValue) + defenseBonus.Get(Type::MagicDefenseValue),
                  attacker.GetLevelField(Type::MagicAttackValue));
}

double DamageFormulas::GetBasicAttackDamage(const BaseActorModel& attacker, const BaseActorModel& defender,
                                            const BlowBonuses& bonuses) {
    return PartOfBlow(attacker, bonuses.attack, Type::PhysicAttackValue,
                      GetPhysicalDefenseRating(attacker, defender, bonuses.defense)) +
           PartOfBlow(attacker, bonuses.attack, Type::MagicAttackValue,
                      GetMagicDefenseRating(attacker, defender, bonuses.defense));
}

double DamageFormulas::GetElementDamage(const BaseActorModel& attacker, const BaseActorModel& defender,
                                        const BlowBonuses& bonuses) {
    // One offset serves every element, so the attack and defence types must stay in the same order
    // in the enum.
    constexpr int32_t DEFENSE_OF_ATTACK = Type::AirElementDefenseValue - Type::AirElementAttackValue;
    double damage = 0;
    for (int32_t type = Type::AirElementAttackValue; type <= Type::ConfusionAttackValue; ++type) {
        const double attack = Buffed(attacker, type) + bonuses.attack.Get(type);
        if (attack <= 0) continue;
        const int32_t defenseType = type + DEFENSE_OF_ATTACK;
        // Clamped for each element: attack 30 against defence 12 adds 18, while attack 10 against
        // 25 adds 0 and doesn't eat into the 18.
        damage += std::max(0.0, attack - (Buffed(defender, defenseType) + bonuses.defense.Get(defenseType)));
    }
    return damage;
}

double DamageFormulas::GetActiveSkillAttackDamage(const BaseActorModel& attacker,
                                                  const BaseActorModel& defender,
                                                  const Torvane::Game::PBActiveSkillConfig& skill) {
    const Column numbers(skill.activeskillparameterattributevalue());
    const auto part = [&](int32_t attackType, double rating) {
        // The first number scales the attack, the second is added flat, and the rating cuts both.
        // Attack 200 with numbers 1.5 and 20 and a rating of 0.25 gives 0.75 * 320 = 240. The flat
        // number counts once in each of the two parts.
        return (1 - rating) * (Buffed(attacker, attackType) * numbers.Get(0) + numbers.Get(1));
    };
    return part(Type::PhysicAttackValue, GetPhysicalDefenseRating(attacker, defender, {})) +
           part(Type::MagicAttackValue, GetMagicDefenseRating(attacker, defender, {}));
}

double DamageFormulas::GetActiveSkillHealCount(const BaseActorModel& target,
                                               const Torvane::Game::PBActiveSkillConfig& skill) {
    const Column numbers(skill.activeskillparameterattributevalue());
    const double most = target.GetMaxHP();
    // Both numbers are shares of full health. With 1000 at most, 900 left and numbers 0.2 and 0.1,
    // the 300 is cut to the missing 100.
    return std::max(0.0, std::min((numbers.Get(0) + numbers.Get(1)) * most, most - target.GetCurrentHP()));
}

double DamageFormulas::GetBuffHealCount(const BaseActorModel& target,
                                        const Torvane::Game::PBBuffConfig& buff) {
    return std::max(0.0, target.GetMaxHP() * buff.buffattributevalue());
}

double DamageFormulas::GetBuffDamage(const BaseActorModel& source, const BaseActorModel& target,
                                     const Torvane::Game::PBBuffConfig& buff) {
    switch (buff.buffsecondtypeid()) {
        case BuffDefines::DECREASE_HEAL_PERCIRCLE_PHY:
            return PartOfDamageOverTime(source, Type::PhysicAttackValue, target, Type::PhysicDefenseValue);
        case BuffDefines::DECREASE_HEAL_PERCIRCLE_MAG:
            return PartOfDamageOverTime(source, Type::MagicAttackValue, target, Type::MagicDefenseValue);
        case BuffDefines::DECREASE_HEAL_PERCENT:
            // A share of the target's own maximum; neither the source nor any defence matters.
            return Base(target, Type::MaxHealValue) * buff.buffattributevalue();
        default:
            return 0;
    }
}

}  // namespace game
