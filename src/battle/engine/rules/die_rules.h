#pragma once
#include "battle/engine/rules/field_group.h"

namespace game {

class BaseActorModel;

// How actors leave the field. A buff can keep somebody there without health for a while, and whoever dies
// while taking a hit for somebody else stays until the end of the step.
class DieRules : public FieldGroup<DieRules> {
  public:
    // Whether he is still on the field.
    bool DIE_CheckFormationState(const BaseActorModel& targetActor);
    // Somebody's health is gone. True when he left now; nothing happens to those who had left before.
    bool DIE_Trigger(BaseActorModel& targetActor);
    // Somebody leaves whom a buff kept on the field, once that has ended. No healing saves him.
    void DIE_DelayDead_Handle(BaseActorModel& targetActor);
};

}  // namespace game
