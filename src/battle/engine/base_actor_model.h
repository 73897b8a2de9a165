#pragma once
#include <array>
#include <bitset>
#include <cstdint>
#include <functional>
#include <map>
#include <memory>
#include <vector>

#include "battle/engine/actor_kinds.h"
#include "battle/engine/attribute_table.h"
#include "battle/engine/battle_active_skill_model.h"
#include "battle/engine/buff_model.h"

namespace Torvane::Game {
class PBBuffConfig;
class PBHeroLevelConfig;
}  // namespace Torvane::Game

namespace engine {
class Dice;
}

namespace game {

class BattleTables;

using BuffRow = std::shared_ptr<const Torvane::Game::PBBuffConfig>;

// Whom a monster hits: a rule of BattleSelectorRule and how many.
struct HitTargets {
    int32_t rule = 0;
    int32_t count = 0;
};

// What an actor is made of. Heroes, monsters and test fighters all come down to this.
struct ActorData {
    int32_t configID = 0;
    int32_t level = 1;
    int32_t position = 1;  // 1 to 6; 1 to 3 are the front row
    ActorGroup group = ActorGroup::User;
    ActorType type = ActorType::Melee;
    const Torvane::Game::PBHeroLevelConfig* levelConfig = nullptr;
    AttributeTable attributes;  // by AttribteTableType
    bool isMonster = false;
    HitTargets hitTargets;               // of a monster
    std::vector<ActiveSkillRow> skills;  // in the order of their slots
    std::map<int32_t, BuffRow> buffs;    // what the skills can give, by buff id
    std::vector<const Torvane::Game::PBBuffConfig*> initialBuffs;
};

// One fighter for the length of one battle. It knows its attributes, health, skills and buffs; what happens
// to them is decided by the rules.
class BaseActorModel {
  public:
    // Rolls its speed, then the first round of each loop skill.
    BaseActorModel(int32_t id, ActorData data, const BattleTables& tables, engine::Dice& dice);
    BaseActorModel(const BaseActorModel&) = delete;
    virtual ~BaseActorModel();

    int32_t GetID() const { return m_id; }
    ActorGroup GetGroup() const { return m_data.group; }
    ActorType GetActorType() const { return m_data.type; }
    int32_t GetLevel() const { return m_data.level; }
    int32_t GetPosition() const { return m_data.position; }
    int32_t GetConfigID() const { return m_data.configID; }
    bool IsMonster() const { return m_data.isMonster; }
    const HitTargets& GetHitTargets() const { return m_data.hitTargets; }

    // An attribute before or after what buffs make of it; 0 for one that the actor lacks.
    double GetAtrribteTableValue(int32_t type, bool isBaseAttributeValue) const;
    // How much the level weighs against the defence of others. For PhysicAttackValue, MagicAttackValue and
    // HealEffectValue; 0 for all else.
    double GetLevelField(int32_t type) const;

    double GetCurrentHP() const { return m_healPoint; }
    double GetMaxHP() const;
    // From 0 to 1; 0 for somebody whose greatest health has gone.
    double GetHealthShare() const;
    bool IsDie() const { return m_healPoint <= 0; }
    // A negative damage heals, up to the greatest health; it never takes health away.
    void ReceiveDamage(double damage);
    void ResetCurrentHp();

    std::vector<ActiveLoopSkillModel>& GetActiveLoopSkillModels() { return m_loopSkills; }
    std::vector<ConditionTriggerSkillModel>& GetConditionTriggerSkillModels() { return m_conditionSkills; }
    std::vector<BeforeBattleBeginModel>& GetBeforeBattleSkillModels() { return m_beforeBattleSkills; }
    // Adds a skill beside those the actor was made with, and the buffs that it can give.
    void AddSkill(ActiveSkillRow row, const std::map<int32_t, BuffRow>& buffs, engine::Dice& dice);

    // In order of arrival.
    const std::vector<std::unique_ptr<BuffModel>>& GetBuffModels() const { return m_buffs; }
    void AddBuff(std::unique_ptr<BuffModel> buff) {
        m_effects |= EffectBit(buff->secondType);
        m_buffs.push_back(std::move(buff));
    }
    // A quick no: without it none of his buffs has this effect (BuffDefines).
    bool MayHold(int32_t effect) const { return (m_effects & EffectBit(effect)) != 0; }
    // A buff that acts at once, given by the actor himself.
    void AddInitialBuff(const Torvane::Game::PBBuffConfig& row);
    // Takes away all that match and tells how many. They stay in memory until the next step, since a rule may
    // be at work with them.
    int32_t RemoveBuffs(const std::function<bool(const BuffModel&)>& matches);
    void ForgetRemovedBuffs() { m_removedBuffs.clear(); }
    // The actor's own row of a buff that its skills can give, or nothing.
    const Torvane::Game::PBBuffConfig* FindCacheBuffConfig(int32_t buffID) const;

    // Out of health, but kept on the field by a buff.
    bool GetDelayDeadState() const { return m_isDelayDead; }
    void SetDalayDeadState(bool state) { m_isDelayDead = state; }
    // Died while taking a hit for somebody else, and leaves at the end of the step.
    bool hasDiedIntervening = false;

    int32_t GetSufferRound() const { return m_sufferRound; }  // rounds begun on the field
    void AddSufferRound(int32_t number) { m_sufferRound += number; }
    int32_t GetDisposeTime() const { return m_disposeTime; }  // turns taken or missed
    void AddDisposeTime(int32_t number) { m_disposeTime += number; }

  private:
    static constexpr int32_t FIRST_ATTRIBUTE = 100;
    static constexpr size_t ATTRIBUTES = 200;

    static uint64_t EffectBit(int32_t effect) { return uint64_t(1) << (uint32_t(effect) % 64); }
    void SetAttributes();
    void RaiseTo(int32_t type, double least);
    bool HoldsAttributeBuff() const;

    const int32_t m_id;
    const ActorData m_data;
    const BattleTables& m_tables;

    std::array<double, ATTRIBUTES> m_attributes{};  // from FIRST_ATTRIBUTE on
    std::bitset<ATTRIBUTES> m_hasAttribute;
    std::array<double, 3> m_levelFields{};
    double m_healPoint = 0;

    std::vector<ActiveLoopSkillModel> m_loopSkills;
    std::vector<ConditionTriggerSkillModel> m_conditionSkills;
    std::vector<BeforeBattleBeginModel> m_beforeBattleSkills;
    std::map<int32_t, BuffRow> m_cacheBuffConfigs;
    std::vector<std::unique_ptr<BuffModel>> m_buffs;
    std::vector<std::unique_ptr<BuffModel>> m_removedBuffs;
    uint64_t m_effects = 0;  // of all buffs in the list

    bool m_isDelayDead = false;
    int32_t m_sufferRound = 0;
    int32_t m_disposeTime = 0;
};

}  // namespace game
