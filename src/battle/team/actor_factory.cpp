/*
 * Builds the ActorData that a battle starts from, out of config rows and attributes that are
 * already computed or looked up here. A hero or monster comes first, then AddSkill and
 * AddInitialBuffs fill in what he can do. Skills and the buffs they give are copied, because they
 * are adjusted for one actor and the shared config rows must stay as they are. Group and config id
 * are set here for monsters only; a hero's are left to the caller.
 */
#include "battle/team/actor_factory.h"

#include <fmt/format.h>

#include <algorithm>

#include "battle/team/attribute_tables.h"
#include "proto/battle_config.pb.h"
#include "proto/heroes_config.pb.h"
#include "storage/column.h"
#include "storage/config_access.h"

namespace game {
namespace {

using namespace Torvane::Game;

// An unknown range is logged and counts as melee, so an actor always gets a type.
ActorType TypeOf(int32_t attackRange) {
    constexpr int32_t MELEE = 1;
    constexpr int32_t LONG_DISTANCE = 2;
    if (attackRange == LONG_DISTANCE) return ActorType::LongDistance;
    if (attackRange != MELEE) engine::LogError(fmt::format("不支持的Actor类型:{}", attackRange));
    return ActorType::Melee;
}

// Null for an unknown level. The actor is made all the same and keeps that null as his
// levelConfig.
const PBHeroLevelConfig* FindLevel(int32_t level) {
    const auto* row = game::GetConfig<PBHeroLevelConfig>(level);
    if (!row) engine::LogError(fmt::format("There is no level {}", level));
    return row;
}

template <class Row>
void AddAll(BattleTables& tables) {
    for (const Row& row : game::GetAllConfigs<Row>()) tables.Add(row);
}

}  // namespace

std::shared_ptr<const BattleTables> ActorFactory::ReadBattleTables() {
    auto tables = std::make_shared<BattleTables>();
    AddAll<PBAttributeMapConfig>(*tables);
    AddAll<PBBuffTypeConfig>(*tables);
    AddAll<PBActionConfig>(*tables);
    return tables;
}

ActorData ActorFactory::MakeHero(const PBClassConfig& classConfig, int32_t level,
                                 const AttributeTable& properties) {
    ActorData actor;
    actor.level = level;
    actor.levelConfig = FindLevel(level);
    actor.type = TypeOf(classConfig.attackrange());
    actor.attributes = AttributeTables::GetAttributesByType(classConfig, properties);
    return actor;
}

// Takes the skill by value, so the limits below change only this copy. A minimum round or cooldown
// of 0 becomes 1, and a negative buff chance becomes 0; large values stay as they are.
void ActorFactory::AddSkill(ActorData& actor, PBActiveSkillConfig skill, const VaryBuff& vary) {
    skill.set_randomcastminround(std::max(1, skill.randomcastminround()));
    skill.set_castcooldowntime(std::max(1, skill.castcooldowntime()));
    skill.set_targetbuffchance(std::max(0.0, skill.targetbuffchance()));

    const auto keepBuffs = [&](const auto& ids) {
        for (const auto& entry : Column(ids)) {
            // Buffs are kept once per id. If two skills give buff 7, the version made for the
            // first skill stays and `vary` isn't asked again.
            if (entry.value() <= 0 || actor.buffs.contains(entry.value())) continue;
            const auto* row = game::GetConfig<PBBuffConfig>(entry.value());
            if (!row) {
                engine::LogError(
                    fmt::format("Skill {} gives the unknown buff {}", skill.activeskillid(), entry.value()));
                continue;
            }
            // An empty `vary` is allowed and leaves the buff as the table has it, apart from the
            // shortest duration of 1.
            PBBuffConfig buff = vary ? vary(*row) : *row;
            buff.set_buffduration(std::max(1, buff.buffduration()));
            actor.buffs[entry.value()] = std::make_shared<const PBBuffConfig>(std::move(buff));
        }
    };
    keepBuffs(skill.targetbuffid());
    keepBuffs(skill.skillparametere());
    // Must come last: the skill is moved away here, and the lines above still read its buff ids.
    actor.skills.push_back(std::make_shared<const PBActiveSkillConfig>(std::move(skill)));
}

std::optional<ActorData> ActorFactory::MakeMonster(int32_t monsterID, int32_t level) {
    const auto* row = game::GetConfig<PBMonsterConfig>(monsterID);
    if (!row) {
        engine::LogError(fmt::format("There is no monster {}", monsterID));
        return std::nullopt;
    }
    ActorData actor;
    actor.configID = monsterID;
    actor.level = level;
    actor.levelConfig = FindLevel(level);
    actor.group = ActorGroup::Enemy;
    actor.type = TypeOf(row->attackrange());
    actor.attributes = AttributeTables::GetMonsterBasicAttribute(monsterID, level);
    actor.isMonster = true;
    actor.hitTargets = {row->monsterhittargetselection(), row->monstertargetparameter()};
    return actor;
}

// Keeps pointers to the table rows, not copies, and doesn't apply `vary` or a shortest duration.
// An id that is listed twice is added twice.
void ActorFactory::AddInitialBuffs(ActorData& actor, const std::vector<int32_t>& buffIDs) {
    for (const int32_t id : buffIDs) {
        if (const auto* row = game::GetConfig<PBBuffConfig>(id))
            actor.initialBuffs.push_back(row);
        else
            engine::LogError(fmt::format("There is no buff {}", id));
    }
}

}  // namespace game
