#pragma once
#include <cstdint>
#include <memory>
#include <string>
#include <vector>

#include "battle/engine/actor_map.h"
#include "battle/engine/base_actor_model.h"
#include "battle/engine/battle_tables.h"
#include "battle/engine/commands/command_factory.h"

namespace game {

class BattleFieldAIController;

enum class StepType : int32_t { None = 0, CircleBegin = 1, ActorDispose = 2, CircleEnd = 3 };

// One battle: who stands on either side, whose turn it is, and the steps of a round. What happens in a step
// is decided by its rules. It needs no screen, no clock and no player: ask for one step after the other.
//
//   BattleField battle(tables, dice);
//   battle.AddActor(hero); ...
//   battle.EnterField(ActorGroup::User); battle.EnterField(ActorGroup::Enemy);
//   for (StepType step = battle.InitBattleStepList(); !battle.IsDecided(); step = battle.OnMoveNextStep())
//       battle.RunStep(step);
//
// Nothing here ends a battle that nobody wins: see MAX_CIRCLE.
class BattleField {
  public:
    static constexpr int32_t MAX_CIRCLE = 30;  // the round that doesn't begin any more

    // All chance of the battle comes from these dice.
    BattleField(std::shared_ptr<const BattleTables> tables, engine::Dice& dice);
    BattleField(const BattleField&) = delete;
    virtual ~BattleField();

    const BattleTables& Tables() const { return *m_cast->tables; }
    engine::Dice& Dice() { return m_dice; }
    CommandFactory& Commands() { return m_commands; }
    BattleFieldAIController& Rules() { return *m_rules; }

    // --- who fights
    int32_t NextActorID() { return ++ID_ForIndex; }
    // Puts an actor with the next id on his side.
    BaseActorModel& AddActor(ActorData data);
    BaseActorModel& AddActor(std::unique_ptr<BaseActorModel> actor);
    void ClearSide(ActorGroup group);
    // Those who are still in the fight, and everybody of the current team or wave.
    ActorMap& UserFormations() { return m_userFormations; }
    ActorMap& EnemyFormations() { return m_enemyFormations; }
    ActorMap& FormationOf(ActorGroup group) {
        return group == ActorGroup::User ? m_userFormations : m_enemyFormations;
    }
    std::vector<BaseActorModel*> InitialUserFormation;
    std::vector<BaseActorModel*> InitialEnemyFormation;
    // A side is complete and enters: its first skills act, and everybody begins in full health.
    void EnterField(ActorGroup group);
    bool IsDecided() const { return m_userFormations.empty() || m_enemyFormations.empty(); }

    // --- turns and steps
    // Orders everybody by speed and begins a round; None when nobody is left.
    StepType InitBattleStepList();
    StepType OnMoveNextStep();
    // True when something was shown that needs time.
    bool RunStep(StepType step);
    BaseActorModel* GetCurrentActiveActor() const;
    // Whoever comes after an actor who falls keeps his turn.
    void RemoveActorFromSortList(const BaseActorModel& actor);
    const std::vector<BaseActorModel*>& SortedActor() const { return m_sortedActor; }

    int32_t stepIndex = 0;
    int32_t circleIndex = 0;  // the round, from 0 over the whole battle
    bool isPause = false;     // waits for the player's target, or for the player
    bool isAuto = false;      // nobody is asked for targets

    // --- what the display of rounds says
    virtual std::string GetUserRoundContentInfo() const;
    virtual std::string GetEnemyRoundContentInfo() const;
    int32_t enemyRound = 0;  // the current wave, from 0
    int32_t maxRound = 1;

  protected:
    int32_t ID_ForIndex = 0;  // the last id given to an actor

  private:
    // Everybody who ever fought here. Packages that are still to be shown keep them when the battle has gone.
    struct Cast {
        std::shared_ptr<const BattleTables> tables;
        std::vector<std::unique_ptr<BaseActorModel>> actors;
    };

    std::shared_ptr<Cast> m_cast;
    engine::Dice& m_dice;
    CommandFactory m_commands;
    std::unique_ptr<BattleFieldAIController> m_rules;

    ActorMap m_userFormations;
    ActorMap m_enemyFormations;
    std::vector<BaseActorModel*> m_sortedActor;
};

}  // namespace game
