// What the tutorial and the story rely on in the game's own tables.
#include <set>

#include "proto/battle_config.pb.h"
#include "proto/gear_config.pb.h"
#include "proto/levelmap_config.pb.h"
#include "proto/story_config.pb.h"
#include "proto/tutorial_config.pb.h"
#include "storage/column.h"
#include "storage/config_access.h"
#include "tests/packed_content.h"
#include "tutorial/guide_targets.h"
#include "tutorial/tutorial_identifies.h"

namespace game {
namespace {

using namespace Torvane::Game;
using Type = GuideEventType;

class TutorialTablesTest : public PackedContent {};

TEST_F(TutorialTablesTest, EveryPackageIsAChainOfStepsThatShowSomething) {
    std::set<int32_t> shown;
    for (const auto& package : GetAllConfigs<PBGuidePackageConfig>()) {
        int32_t expected = Column(package.guideids()).Get(0);
        for (const auto& entry : Column(package.guideids())) {
            SCOPED_TRACE(entry.value());
            const auto* guide = GetConfig<PBGuideConfig>(entry.value());
            ASSERT_TRUE(guide);
            EXPECT_EQ(entry.value(), expected);
            EXPECT_EQ(guide->guidepackageid(), package.guidepackageid());
            expected = guide->nextguideid();
            shown.insert(entry.value());
            const Type type{guide->guideeventtype()};
            if (type == Type::ButtonClick)
                EXPECT_TRUE(!GuideTargets::GetPath(guide->guideid()).empty() ||
                            GuideTargets::GetHeroToChoose(guide->guideid()) > 0);
            if (type == Type::StageButtonClick) EXPECT_GT(guide->stageid(), 0);
            if (type == Type::WaitDialogComplete) EXPECT_TRUE(GetConfig<PBPlotConfig>(guide->plotid()));
        }
        EXPECT_LT(expected, 0) << "the last step of " << package.guidepackageid();
    }
    for (const int32_t needed : {10105, 10306, 10507, 10707, 30103, 40201, 70204, 80301, 90203})
        EXPECT_TRUE(shown.contains(needed)) << needed;
}

TEST_F(TutorialTablesTest, TheMonsterThatDroppedAWeaponHasDroppedOne) {
    constexpr int32_t GEAR = 3, WEAPON = 1;
    const auto* stage = GetConfig<PBStageConfig>(10102);
    ASSERT_TRUE(stage && stage->firstdownawardtype() == GEAR);
    const auto* gear = GetConfig<PBGearConfig>(stage->firstdownawardid());
    EXPECT_TRUE(gear && gear->geartypeid() == WEAPON);
}

// Whoever joins on the way, and whom the lesson about teams sends elsewhere, must not stand behind a lock.
TEST_F(TutorialTablesTest, TheFirstHeroesStandOnOpenPlaces) {
    for (const int32_t place : {1, 2, 4, 5}) {
        const auto* row = GetConfig<PBBattlePositionConfig>(place);
        ASSERT_TRUE(row);
        EXPECT_LE(row->minplayerlevel(), 1) << "place " << place;
    }
}

TEST_F(TutorialTablesTest, EveryLineHasWordsAndSomebodyWhoSaysThem) {
    constexpr int32_t CREDITS = 5, MEMORY = 4, PLAYER = 1;
    int count = 0;
    for (const auto& line : GetAllConfigs<PBPlotConfig>()) {
        ++count;
        const int32_t type = line.ploteventtype();
        if (type != CREDITS) ExpectText("plog.dailog." + std::to_string(line.plotid()));
        if (type == CREDITS || type == MEMORY) {
            EXPECT_TRUE(GetConfig<PBPlotConfig>(line.nextplotid())) << "no story ends on " << line.plotid();
            continue;
        }
        const int32_t speaker =
            line.focuscharacterposition() == 0 ? line.plotcharacteraid() : line.plotcharacterbid();
        EXPECT_TRUE(GetConfig<PBPlotCharacterConfig>(speaker)) << line.plotid();
        if (speaker != PLAYER) ExpectText("dailog.character.name." + std::to_string(speaker));
    }
    EXPECT_GT(count, 200);
}

}  // namespace
}  // namespace game
