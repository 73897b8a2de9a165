/*
 * Answers what the other rules ask about buffs: who is hit, how hard, what follows, and what acts
 * at the start or end of a round. Lookups walk an actor's buffs in order and usually go through
 * ForEachValid or FindValid, which pass over those that aren't valid. Several questions also act:
 * they pack a notice, roll the dice or use up a buff, so asking twice changes the battle. The
 * rules for each round first bring the buffs to their layer with
 * BUFF_SetLayerBuffModelInformation, and only then look at them or hand the actor on.
 */
#include "battle/engine/rules/buff_rules.h"

#include <algorithm>
#include <array>

#include "battle/engine/attribte_table_type.h"
#include "battle/engine/buff_defines.h"
#include "battle/engine/commands/battle_commands.h"
#include "battle/engine/rules/battle_field_ai_controller.h"
#include "proto/battle_config.pb.h"
#include "storage/column.h"

namespace game {
namespace {

// The least that is left of a damage, whatever reduces it.
constexpr double LEAST_DAMAGE = 0.01;

// The buffs of one effect that act, in the order in which their holder got them.
template <class Act>
void ForEachValid(const BaseActorModel& actor, int32_t effect, const Act& act) {
    // MayHold spares the walk for an actor who can't have the effect. The loop runs over the live
    // list, so act shouldn't take buffs away; BUFF_DecreaseHealPoint_Determine makes a list of its
    // own for that reason.
    if (!actor.MayHold(effect)) return;
    for (const auto& buff : actor.GetBuffModels())
        if (buff->isValid && buff->secondType == effect) act(*buff);
}

// The first of them that fits, or nothing.
template <class Fits>
BuffModel* FindValid(const BaseActorModel& actor, int32_t effect, const Fits& fits) {
    if (!actor.MayHold(effect)) return nullptr;
    // The condition is tried last and the walk ends at the first fit, so a condition that rolls
    // the dice does so only for valid buffs of this effect, up to the one that passes.
    for (const auto& buff : actor.GetBuffModels())
        if (buff->isValid && buff->secondType == effect && fits(*buff)) return buff.get();
    return nullptr;
}

bool HasValid(const BaseActorModel& actor, int32_t effect) {
    return FindValid(actor, effect, [](const BuffModel&) { return true; }) != nullptr;
}

double SumOfValues(const BaseActorModel& actor, int32_t effect) {
    double sum = 0;
    ForEachValid(actor, effect, [&](const BuffModel& buff) { sum += buff.attributeValue; });
    return sum;
}

// Whether the actor has as much, or as little, health left as the buff asks for.
bool BUFF_PercentDetermine(const BuffModel& buff, const BaseActorModel& actor) {
    constexpr int32_t AT_LEAST = 1;
    constexpr int32_t AT_MOST = 2;
    // The first number of the parameter picks the comparison; any value but these two never holds.
    // With a bound of 0.3, a share of 0.5 passes AT_LEAST alone, while exactly 0.3 passes both.
    const int32_t comparison = Column(buff.buffConfig->buffparametera()).Get(0);
    if (comparison == AT_LEAST) return actor.GetHealthShare() >= buff.buffConfig->buffparameterb();
    return comparison == AT_MOST && actor.GetHealthShare() <= buff.buffConfig->buffparameterb();
}

AttributeTable AttributesByHealth(const BaseActorModel& actor, int32_t effect) {
    AttributeTable gained;
    ForEachValid(actor, effect, [&](const BuffModel& buff) {
        // Buffs on the same attribute add up, and the health looked at is that of the holder
        // himself.
        if (BUFF_PercentDetermine(buff, actor)) gained[buff.attribute] += buff.attributeValue;
    });
    return gained;
}

// Both conditions look at the defender's health.
double DamageShareByHealth(const BaseActorModel& holder, int32_t effect, const BaseActorModel& defender) {
    double share = 0;
    ForEachValid(holder, effect, [&](const BuffModel& buff) {
        // The share comes from the third parameter, not from attributeValue as in the other sums.
        if (BUFF_PercentDetermine(buff, defender)) share += buff.buffConfig->buffparameterc();
    });
    return share;
}

double ChangedDamage(const BaseActorModel& defender, int32_t more, int32_t less, double damage) {
    // Both sums are taken from the defender. With 0.3 more and 0.1 less, a damage of 100 becomes
    // 120; with 1.5 less and nothing more, the product is -50 and LEAST_DAMAGE is left.
    return std::max(LEAST_DAMAGE, (SumOfValues(defender, more) + 1 - SumOfValues(defender, less)) * damage);
}

bool ChangesAttributes(int32_t effect) {
    // Other effects can carry an attribute too, such as those that depend on health; they are
    // added blow by blow and must not count in the standing value as well.
    return effect == BuffDefines::INCREASE_ATTRIBUTE || effect == BuffDefines::DECREASE_ATTRIBUTE ||
           effect == BuffDefines::MULTIPLE_INCREASE_ATTRIBTE;
}

// DamageFormulas::GetBuffDamage has a case for the same three effects and gives 0 for others, so a
// new one has to be added in both places.
constexpr std::array DAMAGE_OVER_TIME = {BuffDefines::DECREASE_HEAL_PERCIRCLE_MAG,
                                         BuffDefines::DECREASE_HEAL_PERCIRCLE_PHY,
                                         BuffDefines::DECREASE_HEAL_PERCENT};

}  // namespace

void BuffRules::BUFF_SetLayerBuffModelInformation(SkillLayer layer, const BaseActorModel& actor) {
    // Covers buffs that aren't valid at the moment too, since each is estimated afresh for this
    // layer and round.
    for (const auto& buff : actor.GetBuffModels()) buff->EstimateData(layer, rules().battle.circleIndex);
}

// --- attributes

double BuffRules::BUFF_GetBaseNumAndPercnetAfterBuffAccount(double base, int32_t attribute,
                                                            const BattleTables::BuffAttributes& changing,
                                                            const BuffList& buffs) {
    double amount = 0;
    double share = 0;
    for (const auto& buff : buffs) {
        const bool isAmount = buff->attribute == changing.amount;
        // A buff counts if it changes either the amount or the share of this attribute; the two
        // are told apart by its attribute number.
        if ((!isAmount && buff->attribute != changing.share) || !buff->isValid) continue;
        if (!ChangesAttributes(buff->secondType)) continue;
        (isAmount ? amount : share) += buff->attributeValue;
    }
    // Amounts are added before the shares scale the whole: base 100, amount 20 and share 0.5 give
    // 1.5 * 120 = 180. Every value is added, so a decreasing buff lowers the result through a
    // negative value.
    const double result = (share + 1) * (amount + base);
    const bool isAttack =
        attribute == AttribteTableType::PhysicAttackValue || attribute == AttribteTableType::MagicAttackValue;
    // Just the two attack values stop at zero; other attributes may come out negative.
    return isAttack && result < 0 ? 0 : result;
}

AttributeTable BuffRules::BUFF_AttackingAttributeByHealPoint_Attack(const BaseActorModel& attackActor) {
    return AttributesByHealth(attackActor, BuffDefines::ATTACKING_INCRESE_ATTRIBUTE_BY_HEAL_POINT);
}

AttributeTable BuffRules::BUFF_AttackingAttributeByHealPoint_Defense(const BaseActorModel& defenseActor) {
    return AttributesByHealth(defenseActor, BuffDefines::RECEIVING_AFFACT_ATTRIBUTE_BY_HEAL_POINT);
}

// --- what an actor can do in his turn

bool BuffRules::BUFF_StableControl_Determine(const BaseActorModel& actor) {
    bool isStunned = false;
    ForEachValid(actor, BuffDefines::STABLE_CONTROL, [&](const BuffModel&) {
        // One notice is packed for each stun that acts, so the walk doesn't end at the first.
        rules().battle.Commands().Pack<IBaseCommand>(CommandID::Dizzy, &actor, true);
        isStunned = true;
    });
    return isStunned;
}

bool BuffRules::BUFF_Confusion_Determine(const BaseActorModel& actor) {
    return HasValid(actor, BuffDefines::CONFUSION);
}

bool BuffRules::BUFF_Silent_Determine(const BaseActorModel& actor) {
    return HasValid(actor, BuffDefines::SILENT);
}

bool BuffRules::BUFF_Confusion_CheckBreakDispose(const BaseActorModel& actor) {
    const ActorMap& side = rules().OwnSide(actor);
    // True means that the confused attack is called off. With fewer than two on his side there is
    // nobody else to strike.
    if (side.size() < 2) return true;
    return std::any_of(side.begin(), side.end(), [&](const BaseActorModel* ally) {
        const BuffModel* protection = BUFF_Intervene_Determine(*ally);
        // The attack is also called off when the actor is the one who protects an ally, because
        // the blow would fall back on him.
        return protection && protection->sourceActor == &actor;
    });
}

// --- who is hit

BaseActorModel* BuffRules::FirstWith(const ActorMap& side, int32_t effect, CommandID notice) {
    for (BaseActorModel* actor : side) {
        bool isFound = false;
        // The first holder in the order of the side wins and gets a notice for each of his buffs
        // of this effect; actors after him aren't looked at.
        ForEachValid(*actor, effect, [&](const BuffModel&) {
            rules().battle.Commands().Pack<IBaseCommand>(notice, actor, true);
            isFound = true;
        });
        if (isFound) return actor;
    }
    return nullptr;
}

BaseActorModel* BuffRules::BUFF_Taunt_Determine(const ActorMap& side) {
    return FirstWith(side, BuffDefines::TAUNT, CommandID::BuffTaunt);
}

BaseActorModel* BuffRules::BUFF_TakeAim_Determine(const ActorMap& side) {
    return FirstWith(side, BuffDefines::TAKE_AIM, CommandID::BuffTakeAim);
}

BuffModel* BuffRules::BUFF_Intervene_Determine(const BaseActorModel& actor) {
    return FindValid(actor, BuffDefines::INTERVENE, [&](const BuffModel& buff) {
        // A protector who no longer passes this check is skipped, and the next buff of the kind
        // gets its turn.
        return rules().DIE_CheckFormationState(*buff.sourceActor);
    });
}

void BuffRules::BUFF_Intervene_DeadHandle(const ActorMap& side) {
    // The mark is cleared before the trigger runs, so a death is handled once even if the trigger
    // leads back here.
    for (BaseActorModel* actor : side)
        if (std::exchange(actor->hasDiedIntervening, false)) rules().DIE_Trigger(*actor);
}

void BuffRules::BUFF_Intervene_DeadHandle_RemoveBuff(const BaseActorModel& dead, BaseActorModel& ally) {
    // Protection from other allies stays; only what the dead actor gave is taken away, and an
    // update is packed just when something was.
    const int32_t removed = ally.RemoveBuffs([&](const BuffModel& buff) {
        return buff.secondType == BuffDefines::INTERVENE && buff.sourceActor == &dead;
    });
    if (removed > 0) rules().battle.Commands().Pack<BuffUpdateCommand>(CommandID::BuffUpdate, ally, true);
}

bool BuffRules::BUFF_DamageLink_Determine(const BaseActorModel& actor) {
    return HasValid(actor, BuffDefines::DAMAGE_LINK);
}

std::vector<BaseActorModel*> BuffRules::BUFF_DamageLink_GetLinkActors(const ActorMap& side) {
    std::vector<BaseActorModel*> linked;
    // Whoever was hit is in the result too if he holds a link himself and stands on this side.
    std::copy_if(side.begin(), side.end(), std::back_inserter(linked),
                 [&](const BaseActorModel* actor) { return BUFF_DamageLink_Determine(*actor); });
    return linked;
}

// --- how hard the hit is

double BuffRules::BUFF_AttackingDamageByHealPoint(const BaseActorModel& attackActor,
                                                  const BaseActorModel& defenseActor, double damage) {
    const double more =
        DamageShareByHealth(attackActor, BuffDefines::ATTACKING_INCRESE_DAMAGE_BY_HEAL_POINT, defenseActor);
    const double less =
        DamageShareByHealth(defenseActor, BuffDefines::RECEIVING_AFFACT_DAMAGE_BY_HEAL_POINT, defenseActor);
    // The attacker's gain and the defender's relief are summed before they scale the damage: 0.3
    // more and 0.1 less turn 200 into 240.
    return (1 + more - less) * damage;
}

double BuffRules::BUFF_NormalAttackIncreasing(const BaseActorModel& defenseActor, double damage) {
    return ChangedDamage(defenseActor, BuffDefines::NORMAL_ATTACKING_INCRESE_DAMAGE,
                         BuffDefines::NORMAL_ATTACKING_DECREASE_DAMAGE, damage);
}

double BuffRules::BUFF_SkillAttackIncreasing(const BaseActorModel& defenseActor, double damage) {
    return ChangedDamage(defenseActor, BuffDefines::SKILL_ATTACKING_INCRESE_DAMAGE,
                         BuffDefines::SKILL_ATTACKING_DECREASE_DAMAGE, damage);
}

// The first shield counts, whatever its state; one that has ended hides the next until the round begins.
ShieldBuffModel* BuffRules::BUFF_ShieldDetermine(const BaseActorModel& actor) {
    if (!actor.MayHold(BuffDefines::ATTACK_SHIELD)) return nullptr;
    // The cast gives null if the buff found isn't a ShieldBuffModel, and the search ends there all
    // the same.
    for (const auto& buff : actor.GetBuffModels())
        if (buff->secondType == BuffDefines::ATTACK_SHIELD) return dynamic_cast<ShieldBuffModel*>(buff.get());
    return nullptr;
}

bool BuffRules::BUFF_BeheadedKill_Determine(const BaseActorModel& attackActor,
                                            const BaseActorModel& defenseActor) {
    // The attacker's buffs are brought to this layer first, even when the defender turns out to be
    // dead.
    BUFF_SetLayerBuffModelInformation(SkillLayer::Dispose, attackActor);
    if (defenseActor.IsDie()) return false;  // nothing is left to take
    BuffModel* axe = FindValid(attackActor, BuffDefines::BEHEADED_KILL, [&](const BuffModel& buff) {
        const auto& row = *buff.buffConfig;
        // The roll stands last, so the dice are used only when uses are left and health is low
        // enough. With a limit of 2, a bound of 0.3 and a chance of 2500, a buff used once beheads
        // a target at 0.25 on any roll up to 2500.
        return buff.parameter < Column(row.buffparametera()).Get(0) &&
               defenseActor.GetHealthShare() <= row.buffparameterb() &&
               row.buffparameterc() >= rules().RollChance();
    });
    if (!axe) return false;
    rules().battle.Commands().Pack<IBaseCommand>(CommandID::BuffBeheadedKill, &attackActor, true);
    // Counts successful uses alone; a failed roll costs nothing.
    ++axe->parameter;
    return true;
}

double BuffRules::BUFF_AvoidDeadDamage_Determine(const BaseActorModel& actor, double damage) {
    // Damage equal to the health left is deadly, so it goes on to the search below.
    if (actor.IsDie() || damage < actor.GetCurrentHP()) return damage;
    BuffModel* rescue = FindValid(actor, BuffDefines::AVOID_DEAD_DAMAGE,
                                  [](const BuffModel& buff) { return buff.parameter < 1; });
    if (!rescue) return damage;
    // Used up here, so each such buff rescues once; a second one can still rescue later.
    ++rescue->parameter;
    // Leaves exactly one point: with 80 left, a damage of 100 becomes 79.
    return actor.GetCurrentHP() - 1;
}

// --- what follows a hit

BuffModel* BuffRules::FirstByChance(const BaseActorModel& actor, int32_t effect) {
    return FindValid(actor, effect, [&](const BuffModel& buff) {
        // Each buff rolls for itself until one passes, so two buffs at 3000 give two tries, not
        // one at 6000.
        return buff.buffConfig->buffparameterb() >= rules().RollChance();
    });
}

BuffModel* BuffRules::BUFF_SuckBlood_Determine(const BaseActorModel& actor) {
    return FirstByChance(actor, BuffDefines::SUCK_BLOOD);
}

BuffModel* BuffRules::BUFF_BounceHit_Determine(const BaseActorModel& actor) {
    return FirstByChance(actor, BuffDefines::BOUNCE_HIT);
}

BuffModel* BuffRules::BUFF_CounterAttack_Determine(const BaseActorModel& actor) {
    return FirstByChance(actor, BuffDefines::COUNTER_ATTACK);
}

BuffModel* BuffRules::BUFF_ComboHit_Determine(const BaseActorModel& actor) {
    BuffModel* combo = FirstByChance(actor, BuffDefines::COMBO_HIT);
    // Packed as soon as the combo is won, which puts the notice ahead of the attacker's move and
    // strikes.
    if (combo) rules().battle.Commands().Pack<IBaseCommand>(CommandID::BuffComboHit, &actor, false);
    return combo;
}

// --- round by round

bool BuffRules::BUFF_DecreaseHealPoint_Determine(const ActorMap& side) {
    bool anybody = false;
    std::vector<BuffModel*> harmful;
    for (BaseActorModel* actor : side) {
        BUFF_SetLayerBuffModelInformation(SkillLayer::Start, *actor);
        // The skip comes after the layer was set, so actors without such a buff are brought up to
        // date as well.
        if (std::none_of(DAMAGE_OVER_TIME.begin(), DAMAGE_OVER_TIME.end(),
                         [&](int32_t effect) { return actor->MayHold(effect); }))
            continue;
        // The damage can wake a skill that takes buffs away, so the list is made first.
        harmful.clear();
        for (const auto& buff : actor->GetBuffModels())
            if (buff->isValid && std::ranges::count(DAMAGE_OVER_TIME, buff->secondType) > 0)
                harmful.push_back(buff.get());
        // The shield is looked up again for each buff, as the damage before may have changed it.
        // Each buff listed takes effect, even one taken away meanwhile, so the pointers must stay
        // valid until the loop ends.
        for (const BuffModel* buff : harmful)
            rules().DAMAGE_Buff(*buff->sourceActor, *actor, BUFF_ShieldDetermine(*actor), *buff->buffConfig);
        // Tells that a buff acted, whatever damage came of it.
        anybody |= !harmful.empty();
    }
    return anybody;
}

bool BuffRules::BUFF_IncreaseHealPoint_Determine(const ActorMap& side) {
    bool anybody = false;
    for (BaseActorModel* actor : side) {
        // Healing belongs to the end of the round, while damage over time is dealt at the start.
        BUFF_SetLayerBuffModelInformation(SkillLayer::End, *actor);
        ForEachValid(*actor, BuffDefines::INCREASE_HEAL_PERCIRCLE, [&](const BuffModel& buff) {
            rules().HEAL_Buff(*actor, *buff.buffConfig);
            anybody = true;
        });
    }
    return anybody;
}

// --- death and immunity

bool BuffRules::BUFF_DelayDead_Determine(const BaseActorModel& actor) {
    return HasValid(actor, BuffDefines::DLEAY_DEAD);
}

void BuffRules::BUFF_DelayDead_Account(const ActorMap& side) {
    for (BaseActorModel* actor : side) {
        BUFF_SetLayerBuffModelInformation(SkillLayer::End, *actor);
        // Called for everyone on the side, whether or not he holds such a buff, once his buffs are
        // at the end layer.
        rules().DIE_DelayDead_Handle(*actor);
    }
}

bool BuffRules::BUFF_ImmunteControl_Determine(const BaseActorModel& actor,
                                              const Torvane::Game::PBBuffConfig& arriving) {
    return FindValid(actor, BuffDefines::IMMUNTE_CONTROL, [&](const BuffModel& buff) {
               // The parameter lists the effects this buff refuses, and an arriving buff with
               // another effect still gets through. One match in any valid buff is enough.
               const auto& refused = buff.buffConfig->buffparametera();
               return std::any_of(refused.begin(), refused.end(), [&](const auto& entry) {
                   return entry.value() == arriving.buffsecondtypeid();
               });
           }) != nullptr;
}

}  // namespace game
