/*
 * Turns an actor's data into a fighter and keeps his state while a battle runs. The base amounts
 * are set while he is made and stay as they are; buffs are counted in anew at each read, so an
 * attribute follows the buff list by itself. Current health is stored apart, and so can stand
 * above a greatest health that has shrunk. m_effects sums up the buff list in one word and has to
 * change together with it.
 */
#include "battle/engine/base_actor_model.h"

#include <algorithm>
#include <iterator>

#include "battle/engine/attribte_table_type.h"
#include "battle/engine/battle_tables.h"
#include "battle/engine/buff_defines.h"
#include "battle/engine/rules/buff_rules.h"
#include "battle/engine/skill_defines.h"
#include "engine/base/dice.h"
#include "proto/battle_config.pb.h"
#include "proto/heroes_config.pb.h"
#include "storage/column.h"

namespace game {
namespace {

// Bounds of the factor that the constructor rolls for the speed: 200 ends up between 190 and 210,
// so actors of equal base speed needn't tie.
constexpr float SLOWEST = 0.95f;
constexpr float FASTEST = 1.05f;

}  // namespace

BaseActorModel::BaseActorModel(int32_t id, ActorData data, const BattleTables& tables, engine::Dice& dice)
    : m_id(id), m_data(std::move(data)), m_tables(tables) {
    SetAttributes();
    m_healPoint = GetMaxHP();
    // Rolled before the skills are added. Both draw from the same dice, so swapping them would
    // change how a battle runs from the same rolls.
    m_attributes[size_t(AttribteTableType::SpeedValue - FIRST_ATTRIBUTE)] *=
        double(dice.Real(SLOWEST, FASTEST));

    for (const ActiveSkillRow& row : m_data.skills) AddSkill(row, m_data.buffs, dice);
    for (const auto* row : m_data.initialBuffs) AddInitialBuff(*row);
    // The initial buffs may have changed the greatest health, so health is filled again once they
    // are in the list.
    ResetCurrentHp();
}

BaseActorModel::~BaseActorModel() = default;

// Ids from 100 to 299 go to places 0 to 199, so 105 lands in place 5; any other id is dropped.
void BaseActorModel::SetAttributes() {
    for (const auto& [type, amount] : m_data.attributes) {
        const int64_t place = int64_t(type) - FIRST_ATTRIBUTE;
        if (place < 0 || place >= int64_t(ATTRIBUTES)) continue;
        m_attributes[size_t(place)] = amount;
        m_hasAttribute.set(size_t(place));
    }
    // Marked even when the data has no such amount, or GetMaxHP would read 0 and the actor would
    // be dead from the start.
    m_hasAttribute.set(size_t(AttribteTableType::MaxHealValue - FIRST_ATTRIBUTE));
    RaiseTo(AttribteTableType::MaxHealValue, 1);
    // Negative amounts become 0, but nothing is marked here: an attribute that the data lacks
    // still counts as lacking.
    for (const int32_t type : {AttribteTableType::SpeedValue, AttribteTableType::PhysicAttackValue,
                               AttribteTableType::PhysicDefenseValue, AttribteTableType::MagicAttackValue,
                               AttribteTableType::MagicDefenseValue, AttribteTableType::CritcalDamage})
        RaiseTo(type, 0);

    if (!m_data.levelConfig) return;
    const auto fieldOf = [&](const auto& entries) {
        const Column line(entries);
        return line.Get(0) * m_data.level + line.Get(1);
    };
    m_levelFields = {fieldOf(m_data.levelConfig->defparameter()),
                     fieldOf(m_data.levelConfig->mdefparameter()),
                     fieldOf(m_data.levelConfig->healparameter())};
}

// Replaces an amount of 0 or less, and NaN too, for which `amount > 0` is false. A positive amount
// below `least` stays: 0.5 isn't raised to 1.
void BaseActorModel::RaiseTo(int32_t type, double least) {
    double& amount = m_attributes[size_t(type - FIRST_ATTRIBUTE)];
    if (!(amount > 0)) amount = least;
}

double BaseActorModel::GetAtrribteTableValue(int32_t type, bool isBaseAttributeValue) const {
    const int64_t place = int64_t(type) - FIRST_ATTRIBUTE;
    if (place < 0 || place >= int64_t(ATTRIBUTES) || !m_hasAttribute[size_t(place)]) return 0;
    const double amount = m_attributes[size_t(place)];
    if (isBaseAttributeValue || !HoldsAttributeBuff()) return amount;
    const BattleTables::BuffAttributes* changing = m_tables.FindBuffAttributes(type);
    return changing ? BuffRules::BUFF_GetBaseNumAndPercnetAfterBuffAccount(amount, type, *changing, m_buffs)
                    : amount;
}

// A yes may be wrong, as effects 64 apart share a bit. A no is certain, which is what
// GetAtrribteTableValue needs to skip the buffs.
bool BaseActorModel::HoldsAttributeBuff() const {
    return MayHold(BuffDefines::INCREASE_ATTRIBUTE) || MayHold(BuffDefines::DECREASE_ATTRIBUTE) ||
           MayHold(BuffDefines::MULTIPLE_INCREASE_ATTRIBTE);
}

double BaseActorModel::GetLevelField(int32_t type) const {
    switch (type) {
        case AttribteTableType::PhysicAttackValue:
            return m_levelFields[0];
        case AttribteTableType::MagicAttackValue:
            return m_levelFields[1];
        case AttribteTableType::HealEffectValue:
            return m_levelFields[2];
        default:
            return 0;
    }
}

double BaseActorModel::GetMaxHP() const {
    return GetAtrribteTableValue(AttribteTableType::MaxHealValue, false);
}

double BaseActorModel::GetHealthShare() const {
    const double most = GetMaxHP();
    return most > 0 ? m_healPoint / most : 0;
}

// With 100 as the greatest health, a heal of 30 takes 90 to 100 and leaves 120 at 120. A blow that
// brings health to 0 or less sets it to -1, however hard it was.
void BaseActorModel::ReceiveDamage(double damage) {
    if (damage < 0) {
        // A buff of the greatest health may have ended and left more health than there can be now.
        m_healPoint = std::max(m_healPoint, std::min(m_healPoint - damage, GetMaxHP()));
        return;
    }
    m_healPoint -= damage;
    if (m_healPoint <= 0) m_healPoint = -1;
}

void BaseActorModel::ResetCurrentHp() { m_healPoint = GetMaxHP(); }

void BaseActorModel::AddSkill(ActiveSkillRow row, const std::map<int32_t, BuffRow>& buffs,
                              engine::Dice& dice) {
    const auto keep = [&](const auto& entries) {
        for (const auto& entry : Column(entries)) {
            const auto found = buffs.find(entry.value());
            // Insert leaves a row alone that is already there, so for one id the skill added first
            // decides.
            if (entry.value() > 0 && found != buffs.end()) m_cacheBuffConfigs.insert(*found);
        }
    };
    keep(row->targetbuffid());
    keep(row->skillparametere());

    switch (row->activeskillcasttype()) {
        case SkillDefines::RELEASE_TYPE_ACTIVE_LOOP: {
            const int32_t soonest = row->randomcastminround();
            // When the last round isn't later than the first, no dice are rolled and the skill
            // starts at the first.
            const bool isOpen = row->randomcastmaxround() > soonest;
            const int32_t firstRound = isOpen ? dice.Int(soonest, row->randomcastmaxround()) : soonest;
            m_loopSkills.emplace_back(std::move(row), firstRound);
            break;
        }
        case SkillDefines::RELEASE_TYPE_CONDITION_TRIGGER:
            m_conditionSkills.emplace_back(std::move(row));
            break;
        case SkillDefines::RELEASE_TYPE_BEFORE_BATTLE_BEGIN:
            m_beforeBattleSkills.emplace_back(std::move(row));
            break;
        default:
            break;
    }
}

void BaseActorModel::AddInitialBuff(const Torvane::Game::PBBuffConfig& row) {
    auto buff = std::make_unique<BuffModel>(row, *this);
    buff->isValid = true;
    AddBuff(std::move(buff));
}

// The rest keep their order of arrival. A removed BuffModel stays where it is in memory until
// ForgetRemovedBuffs, but iterators into the list break, so don't call this while walking over
// GetBuffModels, nor from `matches`.
int32_t BaseActorModel::RemoveBuffs(const std::function<bool(const BuffModel&)>& matches) {
    const auto removed = std::stable_partition(m_buffs.begin(), m_buffs.end(),
                                               [&](const auto& buff) { return !matches(*buff); });
    const auto count = int32_t(m_buffs.end() - removed);
    if (count == 0) return 0;
    m_removedBuffs.insert(m_removedBuffs.end(), std::move_iterator(removed),
                          std::move_iterator(m_buffs.end()));
    m_buffs.erase(removed, m_buffs.end());
    // Rebuilt rather than cleared bit by bit, since a buff that stays may share its bit with one
    // that went.
    m_effects = 0;
    for (const auto& buff : m_buffs) m_effects |= EffectBit(buff->secondType);
    return count;
}

const Torvane::Game::PBBuffConfig* BaseActorModel::FindCacheBuffConfig(int32_t buffID) const {
    const auto found = m_cacheBuffConfigs.find(buffID);
    return found == m_cacheBuffConfigs.end() ? nullptr : found->second.get();
}

}  // namespace game
