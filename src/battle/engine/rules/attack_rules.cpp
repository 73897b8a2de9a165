/*
 * Carries out one actor's attack, from the choice of targets to the result of each strike.
 * ATTACK_WithoutSkill sends the actor to a normal or a confused attack, which differ in the side
 * they aim at and in how ids are picked; both end in Attack. There the movement and attack
 * commands are packed around the strikes, and each strike goes through ATTACK_ResultRollDetermine,
 * which hands over to one of the damage rules. The order of calls matters, since the buff
 * questions asked on the way pack notices and roll the battle's dice.
 */
#include "battle/engine/rules/attack_rules.h"

#include <algorithm>
#include <array>

#include "battle/engine/attribte_table_type.h"
#include "battle/engine/battle_selector_rule.h"
#include "battle/engine/commands/battle_commands.h"
#include "battle/engine/damage_formulas.h"
#include "battle/engine/rules/battle_field_ai_controller.h"

namespace game {
namespace {

using Type = AttribteTableType;

// No combo strikes more often, so a wrong number in a table can't hold up a battle.
constexpr int32_t MOST_STRIKES = 100;

// An attacker of a higher level is harder to dodge, to parry and to surprise.
constexpr int32_t WEIGHTIEST_LEVEL_DISTANCE = 20;
double ATTACK_GetLevelDistance(const BaseActorModel& attacker, const BaseActorModel& defender) {
    // Taken in 64 bits so that the subtraction can't overflow. Level 35 against 10 gives -25, held
    // at -20; level 10 against 35 gives 25, held at 0, so an attacker of a lower level changes
    // nothing.
    const int64_t distance = int64_t(defender.GetLevel()) - attacker.GetLevel();
    return double(std::clamp<int64_t>(distance, -WEIGHTIEST_LEVEL_DISTANCE, 0));
}

// The chances of a dodge, a parry and a critical hit, from 0 to 1.
std::array<double, 3> ChancesOf(const BaseActorModel& attacker, const BaseActorModel& defender,
                                const BlowBonuses& bonuses) {
    const auto attack = [&](int32_t type) {
        return attacker.GetAtrribteTableValue(type, false) + bonuses.attack.Get(type);
    };
    const auto defense = [&](int32_t type) {
        return defender.GetAtrribteTableValue(type, false) + bonuses.defense.Get(type);
    };
    const double levels = ATTACK_GetLevelDistance(attacker, defender);
    // With a dodge rating of 0.3, a hit rating of 0.1 and a distance of -10, this is 0.3 - 0.1 -
    // 0.15 = 0.05.
    const double dodge = defense(Type::DodgeRating) - attack(Type::HitRating) + 0.015 * levels;
    const double parry = defense(Type::ParryRating) - attack(Type::PreciseRatting) + 0.01 * levels;
    const double critical = attack(Type::CritcalRating) - defense(Type::CritcalRating) + 0.01 * levels;
    return {std::clamp(dodge, 0.0, 0.5), std::clamp(parry, 0.0, 0.75), std::clamp(critical, 0.0, 0.75)};
}

bool IsMelee(const BaseActorModel& actor) { return actor.GetActorType() == ActorType::Melee; }

}  // namespace

void AttackRules::ATTACK_WithoutSkill(BaseActorModel& actor) {
    if (!rules().BUFF_Confusion_Determine(actor)) return ATTACK_Normal(actor);
    // The notice is packed before ATTACK_Confusion, which may still give up the blow.
    rules().battle.Commands().Pack<IBaseCommand>(CommandID::BuffConfusion, &actor, true);
    ATTACK_Confusion(actor);
}

void AttackRules::ATTACK_Normal(BaseActorModel& attackActor) {
    const ActorMap& side = rules().OtherSide(attackActor);
    Attack(attackActor, side, ATTACK_Normal_GetDefenseIDs(attackActor, side));
}

void AttackRules::ATTACK_Confusion(BaseActorModel& attackActor) {
    if (rules().BUFF_Confusion_CheckBreakDispose(attackActor)) return;
    const ActorMap& side = rules().OwnSide(attackActor);
    Attack(attackActor, side, ATTACK_Confusion_GetDefenseIDs(attackActor, side));
}

// Heroes strike whoever draws their blows, else who stands opposite; each monster has a rule of its own.
AttackRules::Ids AttackRules::ATTACK_Normal_GetDefenseIDs(const BaseActorModel& attacker,
                                                          const ActorMap& side) {
    // Both questions are asked even when a taunter is found, because each packs its own notice.
    // The taunter then goes before the one aimed at.
    const BaseActorModel* taunter = rules().BUFF_Taunt_Determine(side);
    const BaseActorModel* aimedAt = rules().BUFF_TakeAim_Determine(side);
    const BaseActorModel* drawing = taunter ? taunter : aimedAt;
    BattleSelectorRule selector(rules().battle.Dice());
    if (!attacker.IsMonster())
        return drawing ? Ids{drawing->GetID()} : selector.AUTO_PickDefaultAttack(side.All(), attacker);

    const HitTargets& hit = attacker.GetHitTargets();
    return drawing ? selector.TAUNT_MonsterPickTargetListByRule(*drawing, hit.rule, side.All(), attacker,
                                                                hit.count)
                   : selector.AUTO_PickTargetListByRule(hit.rule, side.All(), attacker, hit.count);
}

AttackRules::Ids AttackRules::ATTACK_Confusion_GetDefenseIDs(const BaseActorModel& attacker,
                                                             const ActorMap& side) {
    std::vector<BaseActorModel*> allies;
    // The attacker is left out so that he can't be picked as his own target.
    for (BaseActorModel* actor : side)
        if (actor != &attacker) allies.push_back(actor);
    const HitTargets& hit = attacker.GetHitTargets();
    BattleSelectorRule selector(rules().battle.Dice());
    // A hero, or a monster without a rule, strikes a single ally instead.
    if (attacker.IsMonster() && hit.rule != BattleSelectorRule::SELECTOR_NONE)
        return selector.AUTO_PickTargetListByRule(hit.rule, allies, attacker, hit.count);
    return selector.AUTO_PickTargetListByRule(BattleSelectorRule::SELECTOR_ALL_NO_REPEAT, allies, attacker,
                                              1);
}

void AttackRules::Attack(BaseActorModel& attacker, const ActorMap& side, const Ids& targets) {
    if (targets.empty()) return;
    CommandFactory& commands = rules().battle.Commands();
    // Asked once for the whole attack, since the call rolls the dice and packs a notice.
    const BuffModel* combo = rules().BUFF_ComboHit_Determine(attacker);
    const int32_t strikes = combo ? std::min(combo->attribute, MOST_STRIKES) : 1;
    if (IsMelee(attacker)) commands.Pack<MoveCommand>(CommandID::MoveTarget, attacker, targets.front(), true);
    // One command covers all targets here; a combo packs one for each strike instead.
    if (!combo) commands.Pack<AttackCommand>(attacker, targets, !IsMelee(attacker));

    for (const int32_t id : targets) {
        // The ids must have been picked from this same side, so that Find has an actor to return.
        BaseActorModel* defender = side.Find(id);
        if (combo)
            ATTACK_ComboHit(attacker, *defender, strikes, targets);
        else
            ATTACK_ResultRollDetermine(attacker, *defender);
    }
    // Checked after the strikes, because the attacker himself may have fallen during them.
    if (IsMelee(attacker) && rules().DIE_CheckFormationState(attacker))
        commands.Pack<MoveCommand>(CommandID::MoveBack, attacker, targets.front(), false);
}

void AttackRules::ATTACK_ComboHit(BaseActorModel& attacker, BaseActorModel& defender, int32_t hits,
                                  const Ids& targets) {
    CommandFactory& commands = rules().battle.Commands();
    for (int32_t hit = 0; hit < hits; ++hit) {
        // Looked at anew before each strike, as the one before may have felled either of them.
        if (!rules().DIE_CheckFormationState(attacker) || !rules().DIE_CheckFormationState(defender))
            continue;
        // The first strike of a melee attacker passes false and later ones true, in line with the
        // single command in Attack.
        commands.Pack<AttackCommand>(attacker, targets, hit > 0 || !IsMelee(attacker));
        ATTACK_ResultRollDetermine(attacker, defender);
        // Each strike but the last is shown by itself.
        const bool isLast = hit == hits - 1;
        // When a melee strike fells the defender, the package stays open and what follows, such as
        // the move back, joins it.
        if (!isLast && (!IsMelee(attacker) || rules().DIE_CheckFormationState(defender)))
            commands.SendCurrentPackMessage();
    }
}

void AttackRules::ATTACK_ResultRollDetermine(BaseActorModel& attacker, BaseActorModel& defender) {
    enum Result : size_t { Dodge, Parry, Critical, Plain };
    const std::array<double, 3> chances =
        ChancesOf(attacker, defender,
                  {rules().BUFF_AttackingAttributeByHealPoint_Attack(attacker),
                   rules().BUFF_AttackingAttributeByHealPoint_Defense(defender)});
    // Cut to a whole number before it is compared with the sums.
    const auto roll = double(int32_t(rules().RollChance()));
    size_t result = Dodge;
    for (double sum = 0; result < Plain; ++result) {
        // The chances lie end to end on one scale. With 0.1, 0.2 and 0.25 the sums are 1000, 3000
        // and 5500: a roll of 2999 is a parry, 3000 a critical hit and 5500 a plain one. Once a
        // sum fills the scale the later results can't occur, so a dodge of 0.5 and a parry of 0.6
        // leave no critical hits.
        sum += chances[result] * BattleFieldAIController::CHANCE_SCALE;
        if (sum >= BattleFieldAIController::CHANCE_SCALE || sum > roll) break;
    }

    // Has to come before the shield is looked up and the damage is worked out; the chances above
    // were taken before it.
    rules().BUFF_SetLayerBuffModelInformation(SkillLayer::DisposeAndReceiveDamage, defender);
    ShieldBuffModel* shield = rules().BUFF_ShieldDetermine(defender);
    switch (result) {
        case Dodge:
            return rules().DAMAGE_Dodge(attacker, defender, shield);
        case Parry:
            return rules().DAMAGE_Parry(attacker, defender, shield);
        case Critical:
            return rules().DAMAGE_Critcal(attacker, defender, shield);
        default:
            return rules().DAMAGE_Normal(attacker, defender, shield, DAMAGE_TYPE_NORMAL);
    }
}

}  // namespace game
