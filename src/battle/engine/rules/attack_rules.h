#pragma once
#include <cstdint>
#include <vector>

#include "battle/engine/rules/field_group.h"

namespace game {

class ActorMap;
class BaseActorModel;
struct BlowBonuses;

// Blows: whom they aim at, how often they strike, and whether they hit.
class AttackRules : public FieldGroup<AttackRules> {
  public:
    // What an actor does who casts no skill.
    void ATTACK_WithoutSkill(BaseActorModel& actor);
    void ATTACK_Normal(BaseActorModel& attackActor);
    // A confused actor strikes his own side.
    void ATTACK_Confusion(BaseActorModel& attackActor);

  private:
    using Ids = std::vector<int32_t>;

    Ids ATTACK_Normal_GetDefenseIDs(const BaseActorModel& attacker, const ActorMap& side);
    Ids ATTACK_Confusion_GetDefenseIDs(const BaseActorModel& attacker, const ActorMap& side);
    void Attack(BaseActorModel& attacker, const ActorMap& side, const Ids& targets);
    void ATTACK_ComboHit(BaseActorModel& attacker, BaseActorModel& defender, int32_t hits,
                         const Ids& targets);
    void ATTACK_ResultRollDetermine(BaseActorModel& attacker, BaseActorModel& defender);
};

}  // namespace game
