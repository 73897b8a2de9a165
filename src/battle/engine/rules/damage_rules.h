#pragma once
#include <cstdint>

#include "battle/engine/damage_type.h"
#include "battle/engine/rules/field_group.h"

namespace Torvane::Game {
class PBActiveSkillConfig;
class PBBuffConfig;
}  // namespace Torvane::Game

namespace game {

class BaseActorModel;
class BuffModel;
class ShieldBuffModel;
enum class CommandID : int32_t;

// Every change of somebody's health goes through here: from the amount, past whatever stands in its way, to
// what it sets off.
class DamageRules : public FieldGroup<DamageRules> {
  public:
    // --- the four results of a blow; a counter hit is a plain one
    void DAMAGE_Normal(BaseActorModel& attackActor, BaseActorModel& defenseActor, ShieldBuffModel* shield,
                       DamageType damageType);
    void DAMAGE_Dodge(BaseActorModel& attackActor, BaseActorModel& defenseActor, ShieldBuffModel* shield);
    void DAMAGE_Parry(BaseActorModel& attackActor, BaseActorModel& defenseActor, ShieldBuffModel* shield);
    void DAMAGE_Critcal(BaseActorModel& attackActor, BaseActorModel& defenseActor, ShieldBuffModel* shield);

    void DAMAGE_AtiveSkill(BaseActorModel& attackActor, BaseActorModel& defenseActor, ShieldBuffModel* shield,
                           const Torvane::Game::PBActiveSkillConfig& skill);
    void DAMAGE_Buff(BaseActorModel& attackActor, BaseActorModel& defenseActor, ShieldBuffModel* shield,
                     const Torvane::Game::PBBuffConfig& buff);

    // Heals meet nothing on their way.
    void HEAL_ActiveSkill(BaseActorModel& targetActor, const Torvane::Game::PBActiveSkillConfig& skill);
    void HEAL_Buff(BaseActorModel& targetActor, const Torvane::Game::PBBuffConfig& buff);

  private:
    // What became of a damage before it could land.
    enum class Outcome { Lands, Linked, Intervened, Beheads };
    // A damage on its way to somebody.
    struct Hit {
        BaseActorModel& attacker;
        BaseActorModel& defender;
        ShieldBuffModel* shield;  // the defender's, if any
        double damage;
        DamageType type;
        bool isActive = false;
    };

    void Strike(const Hit& hit);
    void DealWithoutAnswer(const Hit& hit);
    Outcome DAMAGE_BeforeHandle(const Hit& hit);
    void DAMAGE_AfterHandle(BaseActorModel& attacker, BaseActorModel& defender, double damage,
                            DamageType type);

    double Land(BaseActorModel& target, double damage, CommandID report);
    // Takes the damage from the target's health and says what it came to.
    double TakeDamage(BaseActorModel& target, double damage, int32_t& triggeredAction);
    void ShowTriggeredSkill(const BaseActorModel& target, int32_t actionID);

    void DAMAGE_FormationLinkHandle(const Hit& hit);
    void DAMAGE_Intervene(BaseActorModel& intervener, double damage, DamageType type);
    void DAMAGE_ShieldDenfense(BaseActorModel& actor, ShieldBuffModel& shield, double damage, bool isActive);
    void DAMAGE_BeheadedKill(const Hit& hit);
    void HEAL_SuckBlood(BaseActorModel& attacker, double damage, const BuffModel& buff);
};

}  // namespace game
