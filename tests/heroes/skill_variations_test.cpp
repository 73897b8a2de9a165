#include "heroes/skill_variations.h"

#include "proto/battle_config.pb.h"
#include "storage/column.h"
#include "storage/config_access.h"
#include "tests/scripted_tables.h"

namespace game {
namespace {

using namespace Torvane::Game;
using testing::ElementsAre;
using Number = SkillVariationItem<double>;

TEST(SkillVariations, NumbersAreReplacedOrAddedAndRaised) {
    constexpr int32_t REPLACE = SkillUtil::SKILL_REPLACE_TYPE, ADD = SkillUtil::SKILL_ADD_TYPE,
                      SHARE = SkillUtil::SKILL_MULTIPLE_TYPE;
    const std::tuple<double, std::vector<Number>, double> cases[] = {
        {100, {}, 100},
        {100, {{1, ADD, 10}, {2, SHARE, 0.2}, {3, ADD, 5}}, 138},
        {100, {{1, ADD, 10}, {5, REPLACE, 7}, {3, REPLACE, 8}, {9, SHARE, 1}}, 7},
        {100, {{1, 0, 10}, {2, 4, 10}}, 100},
    };
    for (const auto& [origin, items, expected] : cases)
        EXPECT_DOUBLE_EQ(SkillUtil::ProcessSkillValueFeild(origin, items), expected);
}

class VariedRowsTest : public testing::Test {
  protected:
    static std::vector<double> Values(const auto& entries) {
        std::vector<double> values;
        for (const auto& entry : Column(entries)) values.push_back(entry.value());
        return values;
    }

    ScriptedTables tables{
        {"PBActiveSkillConfig",
         "ActiveSkillID,SkillBaseID,ActiveSkillIconName,CastCooldownTime,TargetBuffID,"
         "ActiveSkillParameterAttributeValue,TargetBuffChance\n"
         "101,1,plain,7,4|6,2|100,100\n"},
        {"PBActiveSkillVariationConfig",
         "SkillVariationID,SkillBaseID,ActiveSkillIconName,ActiveSkillIconNameMergeType,CastCooldownTime,"
         "CastCooldownTimeMergeType,TargetBuffID,TargetBuffIDMergeType,ActiveSkillParameterAttributeValue,"
         "ActiveSkillParameterAttributeValueMergeType\n"
         "3001,1,low,1,5,1,0|9,1,,\n"
         "3005,1,high,1,3,1,,,,\n"
         "3010,1,,,,,,,0.5|0,3\n"
         "3011,1,,,,,1|1,2,,\n"
         "3012,1,,,,,1|0,3,,\n"
         "3020,2,other,1,1,1,,,,\n"},
        {"PBPassiveSkillConfig",
         "PassiveSkillID,SkillBaseID,PassiveSkillAttributeID,PassiveSkillAttributeValue\n201,20,104,10\n"},
        {"PBPassiveSkillVariationConfig",
         "SkillVariationID,SkillBaseID,PassiveSkillAttributeValue,PassiveSkillAttributeValueMergeType\n"
         "1,20,0.5,3\n"},
        {"PBBuffConfig", "BuffID,BuffBaseID,BuffDuration,BuffAttributeValue\n301,30,7,1\n302,30,9,1\n"},
        {"PBBuffVariationConfig",
         "SkillVariationID,BuffBaseID,BuffDuration,BuffDurationMergeType\n1,30,1,2\n"}};
};

TEST_F(VariedRowsTest, EachColumnFollowsItsMergeType) {
    const auto& skill = *GetConfig<PBActiveSkillConfig>(101);
    const SkillUtil::Ids replacing{3005, 3001, 3020, 999}, adding{3011, 3012}, raising{3010};

    const PBActiveSkillConfig replaced = SkillUtil::Vary(skill, {&replacing});
    EXPECT_EQ(replaced.activeskilliconname(), "low");
    EXPECT_EQ(replaced.castcooldowntime(), 3);
    EXPECT_THAT(Values(replaced.targetbuffid()), ElementsAre(4, 9));
    EXPECT_EQ(replaced.targetbuffchance(), 100);

    EXPECT_THAT(Values(SkillUtil::Vary(skill, {&adding}).targetbuffid()), ElementsAre(10, 7));
    EXPECT_THAT(Values(SkillUtil::Vary(skill, {&raising}).activeskillparameterattributevalue()),
                ElementsAre(3, 100));
    // Twice is twice, and the table's own row stays as it is.
    EXPECT_THAT(
        Values(SkillUtil::Vary(skill, {&raising, nullptr, &raising}).activeskillparameterattributevalue()),
        ElementsAre(4, 100));
    EXPECT_EQ(SkillUtil::Vary(skill, {}).SerializeAsString(), skill.SerializeAsString());
    EXPECT_THAT(Values(skill.targetbuffid()), ElementsAre(4, 6));
}

TEST_F(VariedRowsTest, PassiveSkillsAndBuffsHaveTablesOfTheirOwn) {
    const SkillUtil::Ids ids{1};
    EXPECT_EQ(SkillUtil::Vary(*GetConfig<PBPassiveSkillConfig>(201), {&ids}).passiveskillattributevalue(),
              15);
    EXPECT_EQ(SkillUtil::Vary(*GetConfig<PBBuffConfig>(302), {&ids}).buffduration(), 10);
}

}  // namespace
}  // namespace game
