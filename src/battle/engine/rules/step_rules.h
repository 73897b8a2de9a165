#pragma once
#include "battle/engine/rules/field_group.h"

namespace game {

class ActorMap;
class BaseActorModel;

// The steps of a round. Each decides everything that happens in it and sends it.
class StepRules : public FieldGroup<StepRules> {
  public:
    // A side has come onto the field: its skills for this moment act, and everybody starts in full health.
    void STEP_AllForamtionInitComplete(const ActorMap& side);

    void STEP_RoundBeginPrepare();
    // These two are true when something was shown that needs time.
    bool STEP_RoundBegin();
    bool STEP_RoundEnd();
    // An actor's turn.
    void STEP_ActorDispose(BaseActorModel& disposeActor);

  private:
    void STEP_ActorNewCircleBegin(BaseActorModel& actor);
    bool CastSkill(BaseActorModel& actor);
};

}  // namespace game
