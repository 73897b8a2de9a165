#pragma once
#include "battle/engine/battle_field.h"
#include "battle/engine/rules/attack_rules.h"
#include "battle/engine/rules/buff_rules.h"
#include "battle/engine/rules/damage_rules.h"
#include "battle/engine/rules/die_rules.h"
#include "battle/engine/rules/skill_effect_rules.h"
#include "battle/engine/rules/skill_rules.h"
#include "battle/engine/rules/step_rules.h"

namespace game {

// The rules of one battle: the sum of their groups, which call each other. The prefix of a rule tells its
// group.
//
// Each step works on snapshots of both sides: who falls leaves the field at once, but can still be hit in
// that step.
class BattleFieldAIController : public StepRules,
                                public SkillRules,
                                public SkillEffectRules,
                                public AttackRules,
                                public DamageRules,
                                public DieRules,
                                public BuffRules {
  public:
    explicit BattleFieldAIController(BattleField& battle) : battle(battle) {}

    BattleField& battle;

    const ActorMap& SnapshotOf(ActorGroup group) const {
        return group == ActorGroup::User ? _calculateUserFormation : _calculateEnemyFormation;
    }
    const ActorMap& OwnSide(const BaseActorModel& actor) const { return SnapshotOf(actor.GetGroup()); }
    const ActorMap& OtherSide(const BaseActorModel& actor) const {
        return SnapshotOf(actor.GetGroup() == ActorGroup::User ? ActorGroup::Enemy : ActorGroup::User);
    }
    void TakeSnapshots();

    // A roll against a chance in ten-thousandths.
    static constexpr float CHANCE_SCALE = 10000;
    double RollChance();

  private:
    ActorMap _calculateUserFormation;
    ActorMap _calculateEnemyFormation;
};

template <class Group>
BattleFieldAIController& FieldGroup<Group>::rules() {
    return static_cast<BattleFieldAIController&>(static_cast<Group&>(*this));
}

}  // namespace game
