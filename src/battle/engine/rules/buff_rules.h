#pragma once
#include <cstdint>
#include <memory>
#include <vector>

#include "battle/engine/attribute_table.h"
#include "battle/engine/battle_tables.h"
#include "battle/engine/rules/field_group.h"

namespace Torvane::Game {
class PBBuffConfig;
}

namespace game {

class ActorMap;
class BaseActorModel;
class BuffModel;
class ShieldBuffModel;
enum class CommandID : int32_t;
enum class SkillLayer : int32_t;

// What buffs do. Other rules ask at fixed moments; only buffs that are valid answer, in the order in which
// their holder got them. The effects are named in BuffDefines.
class BuffRules : public FieldGroup<BuffRules> {
  public:
    using BuffList = std::vector<std::unique_ptr<BuffModel>>;

    // Counts the round of those buffs whose moment this is.
    void BUFF_SetLayerBuffModelInformation(SkillLayer layer, const BaseActorModel& actor);

    // --- attributes
    // What buffs make of an attribute: amounts are added, then all of it changes by the sum of the shares.
    static double BUFF_GetBaseNumAndPercnetAfterBuffAccount(double base, int32_t attribute,
                                                            const BattleTables::BuffAttributes& changing,
                                                            const BuffList& buffs);
    // What the actors gain in a blow, by the health they have left: as attacker, and as defender.
    AttributeTable BUFF_AttackingAttributeByHealPoint_Attack(const BaseActorModel& attackActor);
    AttributeTable BUFF_AttackingAttributeByHealPoint_Defense(const BaseActorModel& defenseActor);

    // --- what an actor can do in his turn
    bool BUFF_StableControl_Determine(const BaseActorModel& actor);
    bool BUFF_Confusion_Determine(const BaseActorModel& actor);
    bool BUFF_Silent_Determine(const BaseActorModel& actor);
    // A confused actor does nothing when he is alone or protects somebody.
    bool BUFF_Confusion_CheckBreakDispose(const BaseActorModel& actor);

    // --- who is hit
    // The first on a side who draws the blows of the other side to himself, or nobody.
    BaseActorModel* BUFF_Taunt_Determine(const ActorMap& side);
    BaseActorModel* BUFF_TakeAim_Determine(const ActorMap& side);
    // The buff whose giver takes the hits on this actor, or nothing.
    BuffModel* BUFF_Intervene_Determine(const BaseActorModel& actor);
    // Whoever died while taking a hit for somebody else leaves now.
    void BUFF_Intervene_DeadHandle(const ActorMap& side);
    void BUFF_Intervene_DeadHandle_RemoveBuff(const BaseActorModel& dead, BaseActorModel& ally);
    bool BUFF_DamageLink_Determine(const BaseActorModel& actor);
    std::vector<BaseActorModel*> BUFF_DamageLink_GetLinkActors(const ActorMap& side);

    // --- how hard the hit is
    // The HP-conditioned factor of normal hits.
    double BUFF_AttackingDamageByHealPoint(const BaseActorModel& attackActor,
                                           const BaseActorModel& defenseActor, double damage);
    double BUFF_NormalAttackIncreasing(const BaseActorModel& defenseActor, double damage);
    double BUFF_SkillAttackIncreasing(const BaseActorModel& defenseActor, double damage);
    ShieldBuffModel* BUFF_ShieldDetermine(const BaseActorModel& actor);
    // Whether this blow kills outright; uses the buff up.
    bool BUFF_BeheadedKill_Determine(const BaseActorModel& attackActor, const BaseActorModel& defenseActor);
    // A deadly damage leaves 1 health, as long as a buff saves the actor; uses the buff up.
    double BUFF_AvoidDeadDamage_Determine(const BaseActorModel& actor, double damage);

    // --- what follows a hit: the buff whose roll succeeds, or nothing
    BuffModel* BUFF_SuckBlood_Determine(const BaseActorModel& actor);
    BuffModel* BUFF_BounceHit_Determine(const BaseActorModel& actor);
    BuffModel* BUFF_CounterAttack_Determine(const BaseActorModel& actor);
    BuffModel* BUFF_ComboHit_Determine(const BaseActorModel& actor);

    // --- round by round; true when anybody had such a buff
    bool BUFF_DecreaseHealPoint_Determine(const ActorMap& side);
    bool BUFF_IncreaseHealPoint_Determine(const ActorMap& side);

    // --- death and immunity
    bool BUFF_DelayDead_Determine(const BaseActorModel& actor);
    void BUFF_DelayDead_Account(const ActorMap& side);
    bool BUFF_ImmunteControl_Determine(const BaseActorModel& actor,
                                       const Torvane::Game::PBBuffConfig& arriving);

  private:
    BaseActorModel* FirstWith(const ActorMap& side, int32_t effect, CommandID notice);
    BuffModel* FirstByChance(const BaseActorModel& actor, int32_t effect);
};

}  // namespace game
