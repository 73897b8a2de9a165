/*
 * Turns a blow, skill, buff or heal into a change of health, and packs commands that report it in
 * the order things happen. Blows work out an amount and go through Strike, while skills, buffs,
 * bounces and link shares go through DealWithoutAnswer, which skips the follow-up. Both first ask
 * DAMAGE_BeforeHandle whether the damage lands or is redirected, then spend it on a usable shield
 * or on health. DAMAGE_AfterHandle can call DAMAGE_Normal again for a counter, so one blow may run
 * through this path more than once. Heals bypass all of it and pass a negative amount to
 * ReceiveDamage.
 */
#include "battle/engine/rules/damage_rules.h"

#include <algorithm>
#include <vector>

#include "battle/engine/attribte_table_type.h"
#include "battle/engine/commands/battle_commands.h"
#include "battle/engine/damage_formulas.h"
#include "battle/engine/rules/battle_field_ai_controller.h"
#include "engine/base/dice.h"
#include "proto/battle_config.pb.h"

namespace game {
namespace {

// Stands for "no skill was triggered"; ShowTriggeredSkill ignores it along with 0 and every other
// negative ID.
constexpr int32_t NO_ACTION = -1;

// The command that tells of a damage which has landed.
CommandID ReportOf(DamageType type) {
    // Counter hits, bounced hits and link shares have no case of their own and are reported as
    // ReceiveDamage.
    switch (type) {
        case DAMAGE_TYPE_CRITIAL:
            return CommandID::CritcalDamage;
        case DAMAGE_TYPE_PARRY:
            return CommandID::ParryDamage;
        case DAMAGE_TYPE_SKILL:
            return CommandID::ActiveSkillDamage;
        case DAMAGE_TYPE_BUFF:
            return CommandID::BuffDamage;
        default:
            return CommandID::ReceiveDamage;
    }
}

// A missing shield and an invalid one count the same: the damage then goes to health.
bool IsUsable(const ShieldBuffModel* shield) { return shield && !shield->IsInvalid(); }

// What a blow comes to, by its two parts and the attacker's bonuses.
struct Blow {
    // Must stay declared before basic and element: members are initialised in declaration order,
    // and both formulas read the bonuses.
    BlowBonuses bonuses;
    double basic;
    double element;

    Blow(BattleFieldAIController& rules, const BaseActorModel& attacker, const BaseActorModel& defender)
        : bonuses{rules.BUFF_AttackingAttributeByHealPoint_Attack(attacker),
                  rules.BUFF_AttackingAttributeByHealPoint_Defense(defender)},
          basic(DamageFormulas::GetBasicAttackDamage(attacker, defender, bonuses)),
          element(DamageFormulas::GetElementDamage(attacker, defender, bonuses)) {}
};

// The two adjustments are chained: the second works on the result of the first. Normal, parried
// and critical blows pass through here; skill, buff and bounced damage do not.
double Changed(BattleFieldAIController& rules, const BaseActorModel& attacker, const BaseActorModel& defender,
               double damage) {
    return rules.BUFF_NormalAttackIncreasing(
        defender, rules.BUFF_AttackingDamageByHealPoint(attacker, defender, damage));
}

}  // namespace

// --- the results of a blow

void DamageRules::DAMAGE_Normal(BaseActorModel& attackActor, BaseActorModel& defenseActor,
                                ShieldBuffModel* shield, DamageType damageType) {
    const Blow blow(rules(), attackActor, defenseActor);
    Strike({attackActor, defenseActor, shield,
            Changed(rules(), attackActor, defenseActor, blow.basic + blow.element), damageType});
}

void DamageRules::DAMAGE_Parry(BaseActorModel& attackActor, BaseActorModel& defenseActor,
                               ShieldBuffModel* shield) {
    // A parry halves the basic part and leaves the element part whole: 100 basic and 20 element
    // give 0.5 * 100 + 20 = 70 before Changed.
    const Blow blow(rules(), attackActor, defenseActor);
    Strike({attackActor, defenseActor, shield,
            Changed(rules(), attackActor, defenseActor, 0.5 * blow.basic + blow.element), DAMAGE_TYPE_PARRY});
}

void DamageRules::DAMAGE_Critcal(BaseActorModel& attackActor, BaseActorModel& defenseActor,
                                 ShieldBuffModel* shield) {
    const Blow blow(rules(), attackActor, defenseActor);
    // The attacker's own table and the bonus for his remaining health are added together, so
    // either can supply the critical value alone.
    const double critical = attackActor.GetAtrribteTableValue(AttribteTableType::CritcalDamage, false) +
                            blow.bonuses.attack.Get(AttribteTableType::CritcalDamage);
    const double damage = critical + blow.basic * (critical + 1.1) + blow.element;
    Strike({attackActor, defenseActor, shield, Changed(rules(), attackActor, defenseActor, damage),
            DAMAGE_TYPE_CRITIAL});
}

// Nothing lands, but a dodged blow can still behead, and whoever protects the defender steps in all the same.
void DamageRules::DAMAGE_Dodge(BaseActorModel& attackActor, BaseActorModel& defenseActor,
                               ShieldBuffModel* shield) {
    // Damage is 0, yet the hit still goes through DAMAGE_BeforeHandle, which replaces the 0 if the
    // blow beheads. No follow-up comes after a plain dodge, since DAMAGE_AfterHandle is reached
    // only by way of DAMAGE_BeheadedKill.
    const Hit hit{attackActor, defenseActor, shield, 0, DAMAGE_TYPE_DODGE};
    const Outcome outcome = DAMAGE_BeforeHandle(hit);
    if (outcome == Outcome::Beheads)
        DAMAGE_BeheadedKill(hit);
    else if (outcome != Outcome::Intervened)
        rules().battle.Commands().Pack<IBaseCommand>(CommandID::DodgeDamage, &defenseActor, false);
}

void DamageRules::Strike(const Hit& hit) {
    const Outcome outcome = DAMAGE_BeforeHandle(hit);
    // The shares have already been dealt, and a linked blow ends here with no life steal and no
    // answer.
    if (outcome == Outcome::Linked) return;
    if (outcome == Outcome::Beheads) return DAMAGE_BeheadedKill(hit);

    // What the follow-up is reckoned from. It stays the full damage when a shield or an intervener
    // took the hit, and becomes the amount really taken when the hit reached the defender's
    // health.
    double dealt = hit.damage;
    if (outcome == Outcome::Lands) {
        if (IsUsable(hit.shield))
            DAMAGE_ShieldDenfense(hit.defender, *hit.shield, hit.damage, hit.isActive);
        else
            dealt = Land(hit.defender, hit.damage, ReportOf(hit.type));
    }
    DAMAGE_AfterHandle(hit.attacker, hit.defender, dealt, hit.type);
}

// --- other damage: nobody answers it

void DamageRules::DAMAGE_AtiveSkill(BaseActorModel& attackActor, BaseActorModel& defenseActor,
                                    ShieldBuffModel* shield,
                                    const Torvane::Game::PBActiveSkillConfig& skill) {
    const double damage = DamageFormulas::GetActiveSkillAttackDamage(attackActor, defenseActor, skill);
    DealWithoutAnswer({attackActor, defenseActor, shield,
                       rules().BUFF_SkillAttackIncreasing(defenseActor, damage), DAMAGE_TYPE_SKILL});
}

void DamageRules::DAMAGE_Buff(BaseActorModel& attackActor, BaseActorModel& defenseActor,
                              ShieldBuffModel* shield, const Torvane::Game::PBBuffConfig& buff) {
    DealWithoutAnswer({attackActor, defenseActor, shield,
                       DamageFormulas::GetBuffDamage(attackActor, defenseActor, buff), DAMAGE_TYPE_BUFF,
                       true});
}

void DamageRules::DealWithoutAnswer(const Hit& hit) {
    // Linked and intervened damage has already been dealt by DAMAGE_BeforeHandle, so going on
    // would deal it twice.
    if (DAMAGE_BeforeHandle(hit) != Outcome::Lands) return;
    if (IsUsable(hit.shield))
        DAMAGE_ShieldDenfense(hit.defender, *hit.shield, hit.damage, hit.isActive);
    else
        Land(hit.defender, hit.damage, ReportOf(hit.type));
}

// --- on its way

DamageRules::Outcome DamageRules::DAMAGE_BeforeHandle(const Hit& hit) {
    // The order matters: beheading is settled first because it changes the amount, then the link,
    // then the intervener. A linked defender therefore shares the damage before anybody is asked
    // to step in for him.
    CommandFactory& commands = rules().battle.Commands();
    double damage = hit.damage;
    const bool beheads =
        IsNormalHit(hit.type) && rules().BUFF_BeheadedKill_Determine(hit.attacker, hit.defender);
    if (beheads) {
        // Takes away the shield of this hit; a null shield matches no buff. After this hit.shield
        // must not be used, which is why the link gets nullptr and DAMAGE_BeheadedKill goes
        // straight to Land.
        hit.defender.RemoveBuffs([&](const BuffModel& buff) { return &buff == hit.shield; });
        commands.Pack<BuffUpdateCommand>(CommandID::BuffUpdate, hit.defender, true);
        // The deadly amount replaces the computed one even if somebody else ends up taking it: a
        // blow of 50 on a defender with 800 health passes 800 to the link or the intervener.
        damage = hit.defender.GetCurrentHP();
    }
    // Shares come back through this method as DAMAGE_TYPE_LINK, and this test keeps them from
    // being split again without end. They can still meet an intervener.
    if (hit.type != DAMAGE_TYPE_LINK && rules().BUFF_DamageLink_Determine(hit.defender)) {
        DAMAGE_FormationLinkHandle({hit.attacker, hit.defender, nullptr, damage, DAMAGE_TYPE_LINK});
        return Outcome::Linked;
    }
    if (const BuffModel* protection = rules().BUFF_Intervene_Determine(hit.defender)) {
        BaseActorModel& intervener = *protection->sourceActor;
        commands.Pack<InterveneByOtherCommand>(hit.defender, intervener, hit.isActive);
        DAMAGE_Intervene(intervener, damage, hit.type);
        return Outcome::Intervened;
    }
    return beheads ? Outcome::Beheads : Outcome::Lands;
}

void DamageRules::DAMAGE_FormationLinkHandle(const Hit& hit) {
    const std::vector<BaseActorModel*> linked =
        rules().BUFF_DamageLink_GetLinkActors(rules().OwnSide(hit.defender));
    std::vector<int32_t> ids;
    for (const BaseActorModel* actor : linked) ids.push_back(actor->GetID());
    rules().battle.Commands().Pack<BuffDamageLinkCommand>(hit.defender, std::move(ids));

    // Equal shares: 900 among three linked actors is 300 each. The division is in floating point,
    // and with an empty list the loop does not run, so the quotient is never used.
    const double share = hit.damage / double(linked.size());
    // Each actor's own shield is looked up just before his share, so it reflects what the earlier
    // shares have done.
    for (BaseActorModel* actor : linked)
        DealWithoutAnswer(
            {hit.attacker, *actor, rules().BUFF_ShieldDetermine(*actor), share, DAMAGE_TYPE_LINK});
}

void DamageRules::DAMAGE_Intervene(BaseActorModel& intervener, double damage, DamageType type) {
    // The shield in the original hit belongs to the defender, so the intervener's own is looked
    // up. He does not go through DAMAGE_BeforeHandle, so nobody steps in for him and his links do
    // not share the damage.
    ShieldBuffModel* shield = rules().BUFF_ShieldDetermine(intervener);
    if (IsUsable(shield)) return DAMAGE_ShieldDenfense(intervener, *shield, damage, false);

    int32_t action = NO_ACTION;
    const double taken = TakeDamage(intervener, damage, action);
    rules().battle.Commands().Pack<HealthCommand>(CommandID::InterveneDamage, intervener, taken, type);
    ShowTriggeredSkill(intervener, action);
    // DIE_Trigger is not called on this path; the flag marks the death so that it can be dealt
    // with later.
    if (intervener.IsDie()) intervener.hasDiedIntervening = true;
}

void DamageRules::DAMAGE_ShieldDenfense(BaseActorModel& actor, ShieldBuffModel& shield, double damage,
                                        bool isActive) {
    int32_t action = NO_ACTION;
    // Only what the shield lets through reaches health: if it returns 120 for a damage of 500,
    // TakeDamage gets 120. At 0 or less health is untouched and no skill is triggered, but the
    // shield commands are packed all the same.
    double received = shield.ReceiveDamage(damage);
    if (received > 0) received = TakeDamage(actor, received, action);
    CommandFactory& commands = rules().battle.Commands();
    commands.Pack<ShieldDamageCommand>(actor, damage, received, isActive);
    commands.Pack<BuffUpdateCommand>(CommandID::BuffUpdate, actor, false);
    ShowTriggeredSkill(actor, action);
    if (actor.IsDie()) rules().DIE_Trigger(actor);
}

// --- landing

double DamageRules::TakeDamage(BaseActorModel& target, double damage, int32_t& triggeredAction) {
    // The skill is asked while the target still has his health from before the hit, and its action
    // is only handed back, so that the caller can report the damage first. The amount returned is
    // the one after BUFF_AvoidDeadDamage_Determine, so callers should report that and not their
    // own. Since that call uses a buff up, it must run once per damage.
    triggeredAction = rules().SKILL_DAMAGE_Handle(target, damage);
    const double taken = rules().BUFF_AvoidDeadDamage_Determine(target, damage);
    target.ReceiveDamage(taken);
    return taken;
}

void DamageRules::ShowTriggeredSkill(const BaseActorModel& target, int32_t actionID) {
    if (actionID <= 0) return;
    BattleField& battle = rules().battle;
    battle.Commands().Pack<ActiveSkillEffectCommand>(target, actionID, battle.Tables().FindAction(actionID));
}

// Commands follow a fixed order: the loss of health, then the skill it triggered, then whatever
// the death brings.
double DamageRules::Land(BaseActorModel& target, double damage, CommandID report) {
    int32_t action = NO_ACTION;
    const double taken = TakeDamage(target, damage, action);
    rules().battle.Commands().Pack<HealthCommand>(report, target, taken);
    ShowTriggeredSkill(target, action);
    if (target.IsDie()) rules().DIE_Trigger(target);
    return taken;
}

void DamageRules::DAMAGE_BeheadedKill(const Hit& hit) {
    // Goes past the shield but still through TakeDamage, so a buff that averts death has its say
    // here too.
    const double taken = Land(hit.defender, hit.defender.GetCurrentHP(), CommandID::BeheadedKillDamage);
    DAMAGE_AfterHandle(hit.attacker, hit.defender, taken, hit.type);
}

// --- what follows

void DamageRules::DAMAGE_AfterHandle(BaseActorModel& attacker, BaseActorModel& defender, double damage,
                                     DamageType type) {
    // An attacker who fails this check neither heals nor gets an answer. Life steal comes before
    // the answer, so he is healed before he is struck back.
    if (!rules().DIE_CheckFormationState(attacker)) return;
    CommandFactory& commands = rules().battle.Commands();
    if (const BuffModel* thirst = rules().BUFF_SuckBlood_Determine(attacker)) {
        commands.Pack<IBaseCommand>(CommandID::BuffSuckBlood, &attacker, false);
        HEAL_SuckBlood(attacker, damage, *thirst);
    }
    if (!IsNormalHit(type) || !rules().DIE_CheckFormationState(defender)) return;

    // Both buffs are asked before either is used, so both chances are rolled even though at most
    // one answer follows.
    const BuffModel* bounce = rules().BUFF_BounceHit_Determine(defender);
    const BuffModel* counter = rules().BUFF_CounterAttack_Determine(defender);
    if (!bounce && !counter) return;
    const int32_t answers = bounce && counter ? 2 : 1;
    // The draw stands before the test of bounce, so it is made even with a single buff; swapping
    // them would shift later rolls of the same dice. The test itself forces a counter when there
    // is no bounce, so the other branch can use bounce without a null check.
    const bool strikesBack = rules().battle.Dice().Int(0, answers) == 1 || !bounce;
    ShieldBuffModel* shield = rules().BUFF_ShieldDetermine(attacker);
    if (strikesBack) {
        commands.Pack<IBaseCommand>(CommandID::BuffCounterHit, &defender, false);
        // The roles are swapped, hence the attacker's shield. The counter returns to this method
        // through Strike; if IsNormalHit accepted its type, two actors could go on answering each
        // other.
        DAMAGE_Normal(defender, attacker, shield, DAMAGE_TYPE_COUNTER_HIT);
    } else {
        commands.Pack<IBaseCommand>(CommandID::BuffBounceHit, &defender, false);
        // With a parameter of 0.3 and a damage of 200, 60 goes back. It can be shielded, shared or
        // intercepted, but not answered.
        DealWithoutAnswer({defender, attacker, shield, bounce->buffConfig->buffparameterc() * damage,
                           DAMAGE_TYPE_BOUNCE_HIT});
    }
}

// --- heals

void DamageRules::HEAL_ActiveSkill(BaseActorModel& targetActor,
                                   const Torvane::Game::PBActiveSkillConfig& skill) {
    const double heal = DamageFormulas::GetActiveSkillHealCount(targetActor, skill);
    // Healing is negative damage, while the command carries the positive amount.
    targetActor.ReceiveDamage(-heal);
    rules().battle.Commands().Pack<HealthCommand>(CommandID::ActiveSkillHeal, targetActor, heal);
}

void DamageRules::HEAL_Buff(BaseActorModel& targetActor, const Torvane::Game::PBBuffConfig& buff) {
    const double heal = DamageFormulas::GetBuffHealCount(targetActor, buff);
    targetActor.ReceiveDamage(-heal);
    rules().battle.Commands().Pack<HealthCommand>(CommandID::BuffHeal, targetActor, heal);
}

void DamageRules::HEAL_SuckBlood(BaseActorModel& attacker, double damage, const BuffModel& buff) {
    // The floor at 0 matters because the sign is turned below: a negative product would otherwise
    // cost the attacker health. With a parameter of 0.2, a damage of 350 heals 70.
    const double heal = std::max(0.0, buff.buffConfig->buffparameterc() * damage);
    attacker.ReceiveDamage(-heal);
    rules().battle.Commands().Pack<HealthCommand>(CommandID::SuckBlood, attacker, heal);
}

}  // namespace game
