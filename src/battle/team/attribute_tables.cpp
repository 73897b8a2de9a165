/*
 * Computes attribute tables for heroes and monsters from config rows. For a hero,
 * GetHeroPropertyAttribute works out values under table attribute ids; GetAttributesByType then
 * puts them under the ids that battles use, and GetPowerOfProperties weighs them into one number.
 * Both of these walk the same id list of the class, so they need the class that the properties
 * were made for. Monsters take a shorter way, straight from base value and growth to battle ids.
 * Nothing is stored between calls.
 */
#include "battle/team/attribute_tables.h"

#include <fmt/format.h>

#include "proto/battle_config.pb.h"
#include "proto/heroes_config.pb.h"
#include "storage/column.h"
#include "storage/config_access.h"

namespace game {
namespace {

using namespace Torvane::Game;

template <class Row>
const Row* Find(int32_t id) {
    return game::GetConfig<Row>(id);
}

// The rows that an attribute of a class stands on.
struct AttributeRows {
    // Declared before `attribute`, whose initialiser reads it; members are initialised in the
    // order of declaration.
    const PBTableAttributeParameterConfig* parameters;
    const PBClassAttributeConfig* attribute;

    // A missing first row leaves both pointers null, so callers need to test only `attribute`
    // before they use either.
    explicit AttributeRows(int32_t tableAttributeID)
        : parameters(Find<PBTableAttributeParameterConfig>(tableAttributeID)),
          attribute(parameters ? Find<PBClassAttributeConfig>(parameters->classattributeparameter())
                               : nullptr) {}
};

// Picks the calculation by the formula id of the row: 1 and 2 have their own, 3 to 8 share one,
// and any other id gives 0. Both pointers in `rows` must be set.
double ValueOf(const AttributeRows& rows, const PBHeroStarLevelCoefficientConfig& stars,
               const PBHeroLevelConfig& levelRow, int32_t level, const AttributeBonuses& bonuses) {
    const PBTableAttributeParameterConfig& parameters = *rows.parameters;
    const int32_t formula = parameters.tableattributeformulaid();
    if (formula == 1)
        return AttributeFormulas::GetAttributeValueUsingFormula1(parameters, *rows.attribute, stars, levelRow,
                                                                 bonuses);
    if (formula == 2)
        return AttributeFormulas::GetAttributeValueUsingFormula2(parameters, *rows.attribute, stars, bonuses);
    if (formula < 3 || formula > 8) return 0;

    // The first two numbers of this column and the level give the level parameter. It counts only
    // if there is a middle row; without one, the formula gets an empty row and 0.
    const Column line(levelRow.critparameter());
    const double levelParameter =
        AttributeFormulas::GetPeremeterAtrributeValueFormula(level, {line.Get(0), line.Get(1)});
    const auto* middle = Find<PBTableAttributeParameterConfig>(parameters.midtempattribute());
    return AttributeFormulas::GetAttributeValueUsingFormula3To8(
        parameters, middle ? *middle : PBTableAttributeParameterConfig::default_instance(), *rows.attribute,
        stars, levelRow, middle ? levelParameter : 0, bonuses);
}

}  // namespace

AttributeTable AttributeTables::GetHeroPropertyAttribute(const PBClassConfig& classConfig, int32_t stars,
                                                         int32_t level, const AttributeBonuses& bonuses) {
    AttributeTable properties;
    const auto* starRow = Find<PBHeroStarLevelCoefficientConfig>(stars);
    const auto* levelRow = Find<PBHeroLevelConfig>(level);
    // Without a star or level row the whole table stays empty, while an unknown attribute row
    // further down costs only its own entry.
    if (!starRow || !levelRow) return properties;

    for (const auto& entry : Column(classConfig.tableattributeids())) {
        const AttributeRows rows(entry.value());
        if (rows.attribute) properties[entry.value()] = ValueOf(rows, *starRow, *levelRow, level, bonuses);
    }
    return properties;
}

AttributeTable AttributeTables::GetAttributesByType(const PBClassConfig& classConfig,
                                                    const AttributeTable& properties) {
    AttributeTable attributes;
    for (const auto& entry : Column(classConfig.tableattributeids())) {
        const AttributeRows rows(entry.value());
        // The key changes from the table attribute id to the attribute id. If two rows of a class
        // lead to the same attribute, the later one replaces the earlier; they are not added up.
        if (rows.attribute) attributes[rows.attribute->attributeid()] = properties.Get(entry.value());
    }
    return attributes;
}

AttributeTable AttributeTables::GetMonsterBasicAttribute(int32_t monsterID, int32_t level) {
    AttributeTable attributes;
    const auto* monster = Find<PBMonsterConfig>(monsterID);
    if (!monster) {
        engine::LogError(fmt::format("There is no monster {}", monsterID));
        return attributes;
    }
    const auto* rank = Find<PBMonsterTypeConfig>(monster->monstertypeid());
    if (!rank)
        engine::LogError(
            fmt::format("Monster {} has the unknown rank {}", monsterID, monster->monstertypeid()));
    // A monster of unknown rank still gets its base values, only without growth.
    const double growth = rank ? rank->monstertypecoefficient() : 0;

    for (const auto& entry : Column(monster->monstertemplateattributeids())) {
        const auto* row = Find<PBMonsterBaseConfig>(entry.value());
        if (!row) {
            engine::LogError(
                fmt::format("Monster {} has the unknown attribute row {}", monsterID, entry.value()));
            continue;
        }
        // With base 100, increment 10, level 5 and coefficient 1.5 this is 100 + 10 * 5 * 1.5 =
        // 175. Growth counts from level 0, so a monster of level 1 already has one step of it.
        attributes[row->monsterbaseattributeid()] =
            row->monsterbaseattributevalue() + row->incrementvalue() * double(level) * growth;
    }
    return attributes;
}

// Each value is multiplied by its weight: an attack of 200 at 0.5 and a defence of 100 at 0.3 make
// 130. Attributes of any other type add nothing, nor do those that the properties lack.
double AttributeTables::GetPowerOfProperties(const PBClassConfig& classConfig,
                                             const AttributeTable& properties) {
    constexpr int32_t DEFENCE = 1;
    constexpr int32_t ATTACK = 2;
    double attack = 0;
    double defence = 0;
    for (const auto& entry : Column(classConfig.tableattributeids())) {
        if (!properties.Has(entry.value())) continue;
        const AttributeRows rows(entry.value());
        const auto* map =
            rows.attribute ? Find<PBAttributeMapConfig>(rows.attribute->attributeid()) : nullptr;
        if (!map) continue;
        const double worth = properties.Get(entry.value()) * map->attributepowercoefficient();
        if (map->attributetypeid() == DEFENCE) defence += worth;
        if (map->attributetypeid() == ATTACK) attack += worth;
    }
    return attack + defence;
}

// Read from the hero's row, not computed from attributes; 0 for an unknown hero.
double AttributeTables::GetHeroDefaultPower(int32_t heroID) {
    const auto* hero = Find<PBHeroConfig>(heroID);
    return hero ? hero->herodefaultpower() : 0;
}

}  // namespace game
