#include <google/protobuf/text_format.h>

#include "battle/engine/attribte_table_type.h"
#include "battle/team/attribute_tables.h"
#include "proto/heroes_config.pb.h"
#include "tests/scripted_tables.h"

namespace game {
namespace {

using Torvane::Game::PBClassConfig;

// Table attributes 1 to 5 are health (grows), speed (stays), a chance that is weighed by the level, one with
// an unknown formula, and one that misses its class attribute. All take flat bonuses from id 101, shares from
// 201.
class HeroAttributes : public testing::Test {
  protected:
    PBClassConfig Class(std::initializer_list<int32_t> tableAttributes) {
        PBClassConfig row;
        for (const int32_t id : tableAttributes) {
            auto* entry = row.add_tableattributeids();
            entry->set_key(row.tableattributeids_size() - 1);
            entry->set_value(id);
        }
        return row;
    }

    ScriptedTables tables{
        {"PBTableAttributeParameterConfig",
         "TableAttributeID,ClassAttributeParameter,TableAttributeFormulaID,MidTempAttribute,"
         "GearAttributeParameter,"
         "PassiveSkillAttributeParameter,SkinAttributeParameter,PetAttributeParameter,"
         "GlyphAttributeParameter\n"
         "1,11,1,0,101|201,101|201,101|201,101|201,101|201\n"
         "2,12,2,0,101|201,101|201,101|201,101|201,101|201\n"
         "3,13,3,1,102|202,102|202,102|202,102|202,102|202\n"
         "4,11,9,0,101|201,101|201,101|201,101|201,101|201\n"
         "5,99,1,0,101|201,101|201,101|201,101|201,101|201\n"},
        {"PBClassAttributeConfig",
         "ClassAttributeID,AttributeID,BaseValue,IncrementValue,AttributeCoefficient\n"
         "11,101,100,10,2\n12,103,50,10,1\n13,210,0.5,10,1\n"},
        {"PBHeroStarLevelCoefficientConfig",
         "HeroStarLevel,BaseAttributeStarCoefficient,IncrementValueStarCoefficient\n2,1.5,2\n"},
        {"PBHeroLevelConfig",
         "HeroLevel,AttributeHeroLevelCoefficient,CritParameter\n10,1,10|100\n20,1,0|0\n"},
        {"PBAttributeMapConfig",
         "AttributeID,AttributeTypeID,AttributePowerCoefficient\n101,1,0.5\n103,2,2\n210,3,1000\n"},
    };
};

TEST_F(HeroAttributes, FollowFromClassStarsLevelAndBonuses) {
    const auto properties = [&](const AttributeBonuses& bonuses, int32_t level = 10, int32_t stars = 2) {
        return AttributeTables::GetHeroPropertyAttribute(Class({1, 2, 3, 4, 5, 6}), stars, level, bonuses);
    };
    // 100 * 1.5 + 10 * 10 * 2 * 2; 50 * 1.5; 0.5 * 1.5 + (0.75 + 10 * 10 * 1 * 2) / (10 * 10 + 100).
    EXPECT_EQ(properties({}), (AttributeTable{{1, 550}, {2, 75}, {3, 0.75 + 200.75 / 200}, {4, 0}}));

    const AttributeTable gear{{101, 50}, {201, 0.25}};
    const AttributeTable rune{{201, 0.25}};
    const AttributeTable crit{{102, 0.1}};
    EXPECT_EQ(properties({.gear = &gear, .rune = &rune}),
              (AttributeTable{{1, 900}, {2, 125}, {3, 0.75 + 250.75 * 1.5 / 200}, {4, 0}}))
        << "shares raise the amounts too, but only of what grows";
    EXPECT_DOUBLE_EQ(properties({.passive = &crit}).Get(3), 0.75 + 200.75 / 200 + 0.1);
    EXPECT_EQ(properties({.gearSet = &gear}), properties({.gear = &gear}));

    EXPECT_DOUBLE_EQ(properties({}, 20).Get(3), 0.75) << "a level without a weight leaves the amount out";
    EXPECT_TRUE(properties({}, 11).empty()) << "there is no such level";
    EXPECT_TRUE(properties({}, 10, 9).empty()) << "there are no such stars";
}

TEST_F(HeroAttributes, AreKnownByTypeInBattleAndWorthPower) {
    const PBClassConfig row = Class({1, 2, 3});
    const AttributeTable properties{{1, 100}, {2, 10}};
    EXPECT_EQ(AttributeTables::GetAttributesByType(row, properties),
              (AttributeTable{{AttribteTableType::MaxHealValue, 100},
                              {AttribteTableType::SpeedValue, 10},
                              {AttribteTableType::CritcalRating, 0}}));
    EXPECT_DOUBLE_EQ(AttributeTables::GetPowerOfProperties(row, properties), 70);
    EXPECT_DOUBLE_EQ(AttributeTables::GetPowerOfProperties(row, {}), 0);
}

TEST(MonsterAttributes, GrowWithLevelAndRank) {
    const ScriptedTables tables{
        {"PBMonsterConfig", "MonsterID,MonsterTypeID,MonsterTemplateAttributeIDs\n7,5,1|2|3\n8,6,1\n"},
        {"PBMonsterBaseConfig",
         "MonsterTemplateAttributeID,MonsterBaseAttributeID,MonsterBaseAttributeValue,IncrementValue\n"
         "1,101,100,20\n2,103,40,0\n"},
        {"PBMonsterTypeConfig", "MonsterTypeID,MonsterTypeCoefficient\n5,1.5\n"},
    };
    EXPECT_EQ(AttributeTables::GetMonsterBasicAttribute(7, 10), (AttributeTable{{101, 400}, {103, 40}}));
    EXPECT_EQ(AttributeTables::GetMonsterBasicAttribute(7, 0), (AttributeTable{{101, 100}, {103, 40}}));
    EXPECT_EQ(AttributeTables::GetMonsterBasicAttribute(8, 10), (AttributeTable{{101, 100}}));
    EXPECT_TRUE(AttributeTables::GetMonsterBasicAttribute(9, 10).empty());
}

}  // namespace
}  // namespace game
