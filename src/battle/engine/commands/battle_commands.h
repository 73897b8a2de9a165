#pragma once
#include <cstdint>
#include <string>
#include <vector>

#include "battle/engine/actor_kinds.h"
#include "battle/engine/battle_active_skill_model.h"
#include "battle/engine/buff_view_model.h"
#include "battle/engine/commands/base_command.h"

namespace Torvane::Game {
class PBActionConfig;
class PBBuffConfig;
}  // namespace Torvane::Game

namespace game {

class ActorMap;
class ShieldBuffModel;

// --- health

// The health of an actor has changed: ActiveSkillDamage, ActiveSkillHeal, ParryDamage, CritcalDamage,
// BuffDamage, BuffHeal, BeheadedKillDamage, ReceiveDamage, InterveneDamage and SuckBlood.
struct HealthCommand : IBaseCommand {
    HealthCommand(CommandID id, const BaseActorModel& actor, double amount, int32_t damageType = 0);

    double CurrentHP;  // afterwards
    double MaxHP;
    double amount;
    int32_t damageType;  // InterveneDamage: the DamageType of the hit that was taken over

    double DamageCount() const { return amount; }
    double HealCount() const { return amount; }
    // The one who took the hit over has dodged it.
    bool WasDodged() const;

  protected:
    void AddDetails(std::string& line) const override;
};

// A shield was hit.
struct ShieldDamageCommand : IBaseCommand {
    // `received` is what got through, or ShieldBuffModel::HELD.
    ShieldDamageCommand(const BaseActorModel& actor, double damage, double received, bool isActive);

    double CurrentHP;
    double MaxHP;
    double m_absorbDamageCount;  // the whole damage
    double m_receiveDamageCount;

    double DamageCount() const { return m_receiveDamageCount; }
    double AbsortDamageCount() const {
        return m_receiveDamageCount >= 0 ? m_absorbDamageCount - m_receiveDamageCount : m_absorbDamageCount;
    }
    bool HasReceiveDamage() const { return m_receiveDamageCount > 0; }

  protected:
    void AddDetails(std::string& line) const override;
};

// --- blows and skills

// A blow, or one strike of several.
struct AttackCommand : IBaseCommand {
    AttackCommand(const BaseActorModel& actor, std::vector<int32_t> targets, bool isActive)
        : IBaseCommand(CommandID::Attack, &actor, isActive), targets(std::move(targets)) {}

    std::vector<int32_t> targets;

    const std::vector<int32_t>& GetAttackTargetList() const { return targets; }
    int32_t GetAttackTargetID() const { return targets.empty() ? -1 : targets.front(); }

  protected:
    void AddDetails(std::string& line) const override;
};

// MoveTarget before and MoveBack after a blow.
struct MoveCommand : IBaseCommand {
    MoveCommand(CommandID id, const BaseActorModel& actor, int32_t targetID, bool isActive)
        : IBaseCommand(id, &actor, isActive), targetID(targetID) {}

    int32_t targetID;

  protected:
    void AddDetails(std::string& line) const override;
};

struct ActiveSkillCommand : IBaseCommand {
    ActiveSkillCommand(const BaseActorModel& actor, ActiveSkillRow skill, std::vector<int32_t> targets)
        : IBaseCommand(CommandID::ActiveSkill, &actor, true),
          skill(std::move(skill)),
          targets(std::move(targets)) {}

    ActiveSkillRow skill;
    std::vector<int32_t> targets;

    const Torvane::Game::PBActiveSkillConfig& GetSkillConfig() const { return *skill; }
    const std::vector<int32_t>& GetTargetList() const { return targets; }

  protected:
    void AddDetails(std::string& line) const override;
};

// The player has to choose the target of a skill.
struct ActiveSkillSelectCommand : IBaseCommand {
    ActiveSkillSelectCommand(const BaseActorModel& actor, std::vector<int32_t> target,
                             ActiveSkillRow skillConfig)
        : IBaseCommand(CommandID::ActiveSKillSelector, nullptr, true),
          actor(&actor),
          target(std::move(target)),
          skillConfig(std::move(skillConfig)) {}

    const BaseActorModel* actor;  // the caster
    std::vector<int32_t> target;  // whom he may choose
    ActiveSkillRow skillConfig;

  protected:
    void AddDetails(std::string& line) const override;
};

// A skill that a blow has set off shows its effect.
struct ActiveSkillEffectCommand : IBaseCommand {
    ActiveSkillEffectCommand(const BaseActorModel& actor, int32_t actionID,
                             const Torvane::Game::PBActionConfig* action)
        : IBaseCommand(CommandID::ActiveSkillEffect, &actor, false), actionID(actionID), action(action) {}

    int32_t actionID;
    const Torvane::Game::PBActionConfig* action;  // nothing without such a row

    const Torvane::Game::PBActionConfig* GetActionConfig() const { return action; }

  protected:
    void AddDetails(std::string& line) const override;
};

// How long it takes until the actor has a skill again whose target the player may choose.
struct ColddownUpdateCommand : IBaseCommand {
    static constexpr int32_t NEVER = INT32_MAX;
    ColddownUpdateCommand(int32_t roleID, int32_t colddownIndex, int32_t colddownMax)
        : IBaseCommand(CommandID::ColddownUpdate, nullptr, true),
          roleID(roleID),
          colddownIndex(colddownIndex),
          colddownMax(colddownMax) {}

    int32_t roleID;
    int32_t colddownIndex;  // turns left
    int32_t colddownMax;    // of so many

  protected:
    void AddDetails(std::string& line) const override;
};

// --- buffs

// An actor's buffs have changed: BuffUpdate, and NewRound for each actor when a round begins.
struct BuffUpdateCommand : IBaseCommand {
    BuffUpdateCommand(CommandID id, const BaseActorModel& actor, bool isActive)
        : IBaseCommand(id, &actor, isActive), viewModel(actor) {}

    BuffViewModel viewModel;

  protected:
    void AddDetails(std::string& line) const override;
};

// An actor got a buff.
struct ActiveSkillBuffCommand : BuffUpdateCommand {
    ActiveSkillBuffCommand(const BaseActorModel& source, const BaseActorModel& target,
                           const Torvane::Game::PBBuffConfig& buffConfig, bool isActive)
        : BuffUpdateCommand(CommandID::ActiveSkillBuff, target, isActive),
          sourceActor(&source),
          buffConfig(&buffConfig) {}

    const BaseActorModel* sourceActor;
    const Torvane::Game::PBBuffConfig* buffConfig;

    bool IsShieldBuff() const;

  protected:
    void AddDetails(std::string& line) const override;
};

// A damage is shared among these.
struct BuffDamageLinkCommand : IBaseCommand {
    BuffDamageLinkCommand(const BaseActorModel& actor, std::vector<int32_t> linkIDs)
        : IBaseCommand(CommandID::BuffDamageLink, &actor, false), linkIDList(std::move(linkIDs)) {}

    std::vector<int32_t> linkIDList;

    const std::vector<int32_t>& GetAllLinkIDs() const { return linkIDList; }

  protected:
    void AddDetails(std::string& line) const override;
};

// Somebody takes the hit for the executor.
struct InterveneByOtherCommand : IBaseCommand {
    InterveneByOtherCommand(const BaseActorModel& actor, const BaseActorModel& intervene, bool isActive)
        : IBaseCommand(CommandID::InterveneByOther, &actor, isActive), m_interveneActor(&intervene) {}

    const BaseActorModel* m_interveneActor;

    const BaseActorModel* GetIntervene() const { return m_interveneActor; }

  protected:
    void AddDetails(std::string& line) const override;
};

// --- the field

struct NewRoundUpdateCommand : IBaseCommand {
    NewRoundUpdateCommand(std::string userInfo, std::string enemyInfo, int32_t roundIndex)
        : IBaseCommand(CommandID::NewRoundUpdate, nullptr, true),
          UserRoundInfo(std::move(userInfo)),
          EnemyRoundInfo(std::move(enemyInfo)),
          RoundIndex(roundIndex) {}

    std::string UserRoundInfo;
    std::string EnemyRoundInfo;
    int32_t RoundIndex;

  protected:
    void AddDetails(std::string& line) const override;
};

// A new wave or team enters.
struct NextBracketCommand : IBaseCommand {
    NextBracketCommand(const ActorMap& actors, ActorGroup actorGroup);

    std::vector<BaseActorModel*> actors;
    ActorGroup actorGroup;

    const std::vector<BaseActorModel*>& GetActors() const { return actors; }
    ActorGroup GetActorGroup() const { return actorGroup; }

  protected:
    void AddDetails(std::string& line) const override;
};

// Both sides are replaced.
struct NextHeroRoundCommand : IBaseCommand {
    NextHeroRoundCommand(const ActorMap& heroes, const ActorMap& enemies);

    std::vector<BaseActorModel*> heroList;
    std::vector<BaseActorModel*> enemyList;

    const std::vector<BaseActorModel*>& GetHeroList() const { return heroList; }
    const std::vector<BaseActorModel*>& GetEnemyList() const { return enemyList; }

  protected:
    void AddDetails(std::string& line) const override;
};

enum class IntroduceArrowType : int32_t { BottomLeft = 0, BottomRight = 1, TopLeft = 2, TopRight = 3 };

// Explains the display of rounds, or points at an actor.
struct BattleIntroduceCommand : IBaseCommand {
    BattleIntroduceCommand(const BaseActorModel* actor, std::string desc, IntroduceArrowType arrowType)
        : IBaseCommand(CommandID::IntroduceBattle, actor, true),
          desc(std::move(desc)),
          arrowType(arrowType) {}

    std::string desc;
    IntroduceArrowType arrowType;

    bool isRoundIntroduce() const { return executor == nullptr; }

  protected:
    void AddDetails(std::string& line) const override;
};

// An actor is lifted to the front, until ActorRestoreLayer.
struct ActorChangeLayerCommand : IBaseCommand {
    ActorChangeLayerCommand(const BaseActorModel& actor, bool showArrow, bool showFade)
        : IBaseCommand(CommandID::ActorChangeLayer, &actor, true), showArrow(showArrow), showFade(showFade) {}

    bool showArrow;
    bool showFade;

  protected:
    void AddDetails(std::string& line) const override;
};

}  // namespace game
