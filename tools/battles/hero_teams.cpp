#include "battles/hero_teams.h"

#include <algorithm>
#include <array>

#include "battle/engine/attribte_table_type.h"
#include "battle/team/actor_factory.h"
#include "battle/team/attribute_tables.h"
#include "proto/battle_config.pb.h"
#include "proto/heroes_config.pb.h"
#include "storage/column.h"
#include "storage/config_access.h"

namespace battles {
namespace {

using namespace game;
using namespace Torvane::Game;

template <class Row>
const Row* Find(int32_t id) {
    return game::GetConfig<Row>(id);
}

// The highest level of a skill that such a hero can have.
const PBActiveSkillConfig* Raised(int32_t skillID, int32_t level, int32_t stars) {
    const auto* skill = Find<PBActiveSkillConfig>(skillID);
    while (skill) {
        const auto* next = Find<PBActiveSkillConfig>(skill->rearactiveskillid());
        if (!next || next == skill || next->upgradeskillneedherolevel() > level ||
            next->upgradeskillneedherostarlevel() > stars)
            break;
        skill = next;
    }
    return skill;
}

// A hero's class changes once, when the star after one with ChangeClass is won.
bool HasChangedClass(int32_t stars) {
    for (const auto& row : game::GetAllConfigs<PBHeroStarLevelCoefficientConfig>())
        if (row.changeclass() == 1) return stars > row.herostarlevel();
    return false;
}

// The middle of the front row first.
constexpr std::array PLACES = {2, 5, 1, 3, 4, 6};

}  // namespace

HeroTeams::HeroTeams(std::shared_ptr<const BattleTables> tables, engine::Dice& dice, const Setting& setting)
    : m_dice(dice),
      m_packages(setting.packages.rbegin(), setting.packages.rend()),
      m_battle(std::make_unique<BattleField>(std::move(tables), m_dice)) {
    m_battle->isAuto = true;
    AddTeam(ActorGroup::User, setting);
    if (NextWave()) return;
    for (size_t i = 0; i < std::min(setting.monsters.size(), PLACES.size()); ++i)
        AddMonster(setting.monsters[i], setting.monsterLevel, PLACES[i]);
    if (setting.monsters.empty()) AddTeam(ActorGroup::Enemy, setting);
}

void HeroTeams::AddTeam(ActorGroup group, const Setting& setting) {
    if (group == ActorGroup::User && !setting.heroes.empty()) {
        for (size_t i = 0; i < std::min(setting.heroes.size(), PLACES.size()); ++i)
            if (const auto* hero = Find<PBHeroConfig>(setting.heroes[i]))
                AddHero(group, PLACES[i], *hero, setting);
        return;
    }
    constexpr int TEAM = 4;
    std::vector<int32_t> places = {1, 2, 3, 4, 5, 6};
    const auto heroes = game::GetAllConfigs<PBHeroConfig>();
    for (int i = 0; i < TEAM; ++i) {
        const auto place = places.begin() + m_dice.Int(0, int32_t(places.size()));
        auto hero = heroes.begin();
        for (int32_t skipped = m_dice.Int(0, heroes.Count()); skipped > 0; --skipped) ++hero;
        AddHero(group, *place, *hero, setting);
        places.erase(place);
    }
}

bool HeroTeams::NextWave() {
    if (m_packages.empty()) return false;
    const auto* package = Find<PBMonsterPackageConfig>(m_packages.back());
    m_packages.pop_back();
    m_battle->ClearSide(ActorGroup::Enemy);
    if (!package) return false;
    for (const auto& entry : Column(package->monsterids()))
        AddMonster(entry.value(), Column(package->monsterlevel()).Get(entry.key()),
                   Column(package->monsterposition()).Get(entry.key()));
    return true;
}

void HeroTeams::AddMonster(int32_t monsterID, int32_t level, int32_t position) {
    std::optional<ActorData> monster = ActorFactory::MakeMonster(monsterID, level);
    if (!monster) return;
    monster->position = position;
    m_battle->AddActor(std::move(*monster));
}

void HeroTeams::AddHero(ActorGroup group, int32_t position, const PBHeroConfig& hero,
                        const Setting& setting) {
    const auto* classRow = Find<PBClassConfig>(hero.classid());
    if (!classRow) return;
    m_classTypes[size_t(group)].push_back(classRow->classtypeid());

    std::vector<int32_t> skills = {Column(hero.activeskillids()).Get(0)};
    if (HasChangedClass(setting.stars)) {
        const auto* changed = Find<PBClassConfig>(Column(classRow->changeclassid()).Get(m_dice.Int(0, 2)));
        if (changed) classRow = changed;
        skills.push_back(Column(classRow->secondactiveskillid()).Get(m_dice.Int(0, 2)));
    }
    const AttributeTable properties =
        AttributeTables::GetHeroPropertyAttribute(*classRow, setting.stars, setting.level, {});
    ActorData actor = ActorFactory::MakeHero(*classRow, setting.level, properties);
    actor.configID = hero.heroid();
    actor.group = group;
    actor.position = position;
    actor.attributes[AttribteTableType::MaxHealValue] *= setting.health;
    for (const int32_t id : skills)
        if (const auto* skill = Raised(id, setting.level, setting.stars))
            ActorFactory::AddSkill(actor, *skill, {});
    m_battle->AddActor(std::move(actor));
}

}  // namespace battles
