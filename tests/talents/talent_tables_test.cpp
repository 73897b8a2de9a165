// What the rules of talents and habits rely on in the game's own tables.
#include <set>

#include "health/daily_health_controller.h"
#include "proto/health_config.pb.h"
#include "proto/talents_config.pb.h"
#include "storage/column.h"
#include "storage/config_access.h"
#include "talents/talent_effects.h"
#include "tests/packed_content.h"

namespace game {
namespace {

using namespace Torvane::Game;

class TalentTablesTest : public PackedContent {};

TEST_F(TalentTablesTest, EveryLevelHasAPriceAndAValue) {
    int count = 0;
    for (const auto& talent : GetAllConfigs<PBTechnologyConfig>()) {
        ++count;
        const int levels = talent.technologymaxlevel();
        const TalentType type{talent.technologytypeid()};
        const bool isTargeted = type == TalentType::ConvertBonus || type == TalentType::ConvertFactor ||
                                type == TalentType::BuffSwitch || type == TalentType::BuffRate;
        EXPECT_EQ(talent.upgradecurrencynum_size(), levels) << talent.technologyid();
        EXPECT_EQ(talent.technologyparameterb_size(), levels) << talent.technologyid();
        EXPECT_EQ(talent.technologyparametera_size(), isTargeted ? levels : 0) << talent.technologyid();
        EXPECT_NE(type, TalentType::ConvertRefresh) << "nobody would notice";
        EXPECT_NE(type, TalentType::ConvertTimes) << "nobody would notice";
        ExpectText("tech_name_" + std::to_string(talent.technologyid()));
        ExpectText("tech_desc_" + std::to_string(talent.technologyid()));
    }
    EXPECT_GT(count, 40);
}

// The newest talent of a player, the one with the highest id, tells at each start how far he has come.
TEST_F(TalentTablesTest, GroupsFollowEachOtherAndListTheirTalents) {
    std::set<int32_t> listed;
    for (const auto& group : GetAllConfigs<PBTechnologyGroupConfig>()) {
        const int32_t id = group.technologygroupid();
        const auto* before = GetConfig<PBTechnologyGroupConfig>(group.pretechnologygroupid());
        EXPECT_EQ(group.pretechnologygroupid(), id % 100 == 1 ? 0 : id - 1);
        if (before) EXPECT_EQ(before->ordinaryorsenior(), group.ordinaryorsenior()) << id;
        EXPECT_EQ(group.technologyids_size() == 1, id == 101)
            << "the tutorial finds the first one by its place";
        EXPECT_LE(group.technologyids_size(), 3) << "a row has no more room";
        for (const auto& entry : Column(group.technologyids())) {
            const auto* talent = GetConfig<PBTechnologyConfig>(entry.value());
            ASSERT_TRUE(talent) << entry.value();
            EXPECT_EQ(entry.value(), id * 100 + entry.key() + 1);
            EXPECT_EQ(talent->technologygroupid(), id);
            EXPECT_EQ(talent->ordinaryorsenior(), group.ordinaryorsenior());
            listed.insert(entry.value());
        }
        ExpectText("tech_group_title_" + std::to_string(id));
    }
    EXPECT_EQ(int(listed.size()), GetAllConfigs<PBTechnologyConfig>().Count());
}

TEST_F(TalentTablesTest, TheOverviewHasALineForEachEffect) {
    // The overview's own numbers of the talents' types.
    const std::map<TalentType, int32_t> lineOf = {
        {TalentType::EnergyLimit, 3},   {TalentType::EnergyLimitFactor, 3}, {TalentType::ConvertBonus, 4},
        {TalentType::ConvertFactor, 4}, {TalentType::HeroStars, 6},         {TalentType::HeroLevels, 7},
        {TalentType::StepEnergy, 8},    {TalentType::BuffSwitch, 9},        {TalentType::BuffRate, 9}};
    std::set<std::pair<int32_t, int32_t>> lines, needed;
    for (const auto& line : GetAllConfigs<PBTechnologyOverviewConfig>()) {
        lines.emplace(line.technologyoverviewtype(), line.overviewconvertid());
        ExpectText("tech_overview_desc_" + std::to_string(line.technologyoverviewid()));
        ExpectText("tech_overview_title_" + std::to_string(line.technologyoverviewgroupid()));
    }
    for (const auto& talent : GetAllConfigs<PBTechnologyConfig>()) {
        const int32_t line = lineOf.at(TalentType{talent.technologytypeid()});
        if (line != 4) needed.emplace(line, 0);
        if (line == 4)
            for (const auto& convert : Column(talent.technologyparametera()))
                needed.emplace(line, convert.value());
    }
    EXPECT_EQ(lines, needed);
}

TEST_F(TalentTablesTest, HabitsPayAndAreNeverCheaperLater) {
    EXPECT_EQ(GetAllConfigs<PBHealthAwardConfig>().Count(), 12);
    for (const auto& habit : GetAllConfigs<PBHealthAwardConfig>()) {
        const std::string id = std::to_string(habit.healthawardid());
        EXPECT_EQ(habit.healthawardtype_size(), habit.recover_size()) << id;
        for (const auto& entry : Column(habit.healthawardtype())) {
            const HealthAward type{entry.value()};
            const auto award = DailyHealthController::GetDailyHealthCurrencyAwards(habit, type);
            EXPECT_FALSE(award.enabledCurrencyTypes().empty()) << id;
            const CustomDouble later = DailyHealthController::GetDailyHealthRecordNeedPrice(habit, type);
            EXPECT_GE(later, type == HealthAward::Gems ? habit.crystalprice() : 1) << id;
            EXPECT_LE(later, 3) << "hundreds may be missing at once";
        }
        for (const char* key : {"dailyHealth.quest.title.", "dailyHealth.quest.desc.",
                                "dailyHealth.reward.targetTitle.", "push.local.dailyHealth."})
            ExpectText(key + id);
        for (const auto& cheer : Column(habit.randomdesckey())) ExpectText(cheer.value());
    }
}

}  // namespace
}  // namespace game
