// What journeys rely on in the game's own tables.
#include <set>

#include "explore/explore_controller.h"
#include "explore/explore_task_model.h"
#include "explore/explore_teams.h"
#include "proto/explore_config.pb.h"
#include "storage/column.h"
#include "storage/config_access.h"
#include "tests/packed_content.h"

namespace game {
namespace {

using namespace Torvane::Game;

class ExploreTablesTest : public PackedContent {};

TEST_F(ExploreTablesTest, LandsFollowEachOtherWithJourneysOfTheirOwn) {
    std::set<int32_t> journeys;
    int32_t areas = 0;
    for (const auto& area : GetAllConfigs<PBExploreAreaConfig>()) {
        EXPECT_EQ(area.exploreareaid(), ++areas);
        ExpectText("adventure.area.name." + std::to_string(areas));
        EXPECT_EQ(area.purchaseprice_size(), area.purchasenum()) << areas;
        EXPECT_GT(area.purchasenum(), 0) << areas;
        for (const auto& journey : Column(area.exploreids()))
            EXPECT_TRUE(journeys.insert(journey.value()).second)
                << journey.value() << " is in two lands, but journeys are known by their number";
    }
    EXPECT_EQ(areas, 5) << "the map has room for so many";
    EXPECT_EQ(journeys.size(), size_t(GetAllConfigs<PBExploreConfig>().Count()));
}

// Whoever finds a land is told of these three.
TEST_F(ExploreTablesTest, EachLandRaisesWhatItsQuestionPromises) {
    const auto areas = GetAllConfigs<PBExploreAreaConfig>();
    for (int32_t id = 2; id <= areas.Count(); ++id) {
        const auto &former = *areas.Find(id - 1), &area = *areas.Find(id);
        EXPECT_GT(area.costlimit(), former.costlimit()) << id;
        EXPECT_LT(area.recovertime(), former.recovertime()) << id;
        EXPECT_GT(area.purchasenum(), former.purchasenum()) << id;
    }
}

// A team has four heroes, and the further they go, the more they bring.
TEST_F(ExploreTablesTest, EachJourneyCanBeMadeAndIsWorthIt) {
    for (const auto& row : GetAllConfigs<PBExploreConfig>()) {
        const ExploreTaskModel journey(1, row.exploreid());
        ExpectText("adventure.task.name." + std::to_string(row.exploreid()));
        EXPECT_FALSE(ExploreRequirement::Base(journey).CountsHeroes()) << row.exploreid();
        for (const auto& wanted :
             {ExploreRequirement::Advanced1(journey), ExploreRequirement::Advanced2(journey)}) {
            if (wanted.type <= 0) continue;
            EXPECT_TRUE(wanted.CountsHeroes()) << row.exploreid();
            EXPECT_LE(wanted.amount, ExploreTeams::TEAM_SIZE) << row.exploreid();
        }
        EXPECT_EQ(row.extraexplorecurrencyids_size(), row.extraexplorecurrencynum_size()) << row.exploreid();
        EXPECT_EQ(row.advancerequiretype1() > 0, row.extraexplorecurrency() > 0) << row.exploreid();
        EXPECT_EQ(row.advancerequiretype2() > 0,
                  row.extraexploreloot() > 0 || row.extraexplorecurrencyids_size() > 0)
            << row.exploreid();
    }
}

}  // namespace
}  // namespace game
