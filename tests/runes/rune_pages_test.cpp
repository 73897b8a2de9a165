#include "app/message_center.h"
#include "home/door.h"
#include "player/currency_type.h"
#include "player/wallet.h"
#include "runes/page_paths.h"
#include "runes/rune_controller.h"
#include "runes/rune_mining.h"
#include "runes/rune_model.h"
#include "runes/views/rune_info.h"
#include "runes/views/rune_synthesis.h"
#include "tests/heroes/heroes_fixture.h"
#include "tests/ui/pages_fixture.h"
#include "ui/alerts/alert_tag_identifies.h"
#include "ui/alerts/base_alert.h"
#include "ui/page_paths.h"

namespace game {
namespace {

using Tags = AlertTagIdentifies;

class RunePagesTest : public PagesFixture<HeroesFixture> {
  protected:
    static constexpr int32_t FANG = 1101, LAST_LEVEL_FOOD = 11101;

    RunePagesTest() {
        for (const char* name : {"PBGlyphConfig", "PBGlyphFieldConfig", "PBGlyphRandomConfig"})
            tables.Write(name, packer::ReadWhole(std::string("content/tables/") + name + ".csv"));
    }
    RuneController::Rune Get(int32_t runeId) {
        return player<RuneController>().GetRuneModelByUUID(player<RuneController>().ObtainRune(runeId)->id);
    }

    const PageOnScreen info = PageOnScreen::PopUp(engine, Tags::RUNE_INFO),
                       melting = PageOnScreen::PopUp(engine, Tags::RUNE_SYNTHESIS);
    const PageOnScreen mines{engine, PagePaths::RuneMining}, found{engine, PagePaths::RuneMiningResult};
};

TEST_F(RunePagesTest, WhatCanBeDoneDependsOnWhoseRuneItIs) {
    struct Case {
        const char* name;
        std::function<void()> open;
        bool canMerge, canLock;
    };
    const auto fang = Get(FANG), food = Get(LAST_LEVEL_FOOD);
    const Case cases[] = {
        {"his own", [&] { RuneInfo::OpenAlert(fang, false); }, true, true},
        {"at its last level", [&] { RuneInfo::OpenAlert(food, false); }, false, true},
        {"another player's", [&] { RuneInfo::OpenAlert(fang, true); }, false, false},
        {"a promise", [&] { RuneInfo::OpenAlert(FANG, false); }, false, false},
    };
    for (const Case& each : cases) {
        SCOPED_TRACE(each.name);
        each.open();
        info.Rest();
        ASSERT_TRUE(info.IsOpen());
        EXPECT_EQ(info.IsShown("mergeButton"), each.canMerge);
        EXPECT_EQ(info.IsShown("lock"), each.canLock);
        BaseAlert::CloseAlert(Tags::RUNE_INFO);
        info.Rest();
    }
}

TEST_F(RunePagesTest, AChosenRuneGrowsByThoseThatAreMelted) {
    const auto fang = Get(FANG), locked = Get(FANG), food = Get(LAST_LEVEL_FOOD);
    locked->lockStatus = true;
    fang->growExp = fang->LevelMaxExp() - 1;
    Keep();
    RuneSynthesis::OpenAlert(fang);
    melting.Rest();
    melting.Tap("content/CollectionView/Viewport/Content/Cell_1");
    constexpr const char* VALUE = "profile/numberProperty/item_0/value";
    const std::string promised = melting.Read(VALUE);
    EXPECT_THAT(promised, testing::HasSubstr("→"));
    melting.Tap("synthesisButton");
    EXPECT_TRUE(fang->growExp > 0 || fang->level > 1);
    EXPECT_THAT(promised, testing::EndsWith(" " + melting.Read(VALUE))) << "he gets what was promised";
    EXPECT_FALSE(player<RuneController>().GetRuneModelByUUID(food->id));
    EXPECT_TRUE(player<RuneController>().GetRuneModelByUUID(locked->id)) << "a locked one isn't offered";
}

TEST_F(RunePagesTest, TheMinesShowOneOfThoseThatExcludeEachOther) {
    player<Wallet>().EarnCurrency(CurrencyType::ENERGY, 1000, true);
    ASSERT_TRUE(Door::Enter(Place::RuneMine));
    mines.Rest();
    const auto readName = [&](int mine) {
        return mines.Read(fmt::format("content/mines/item_{}/texts/name", mine));
    };
    EXPECT_THAT(readName(1), testing::HasSubstr("Glow-worm"));
    EXPECT_FALSE(mines.Find("content/mines/item_3"));

    const size_t before = model().otherRuneModels.size();
    mines.Tap("content/mines/item_0/mineButton");
    EXPECT_TRUE(found.IsOpen());
    EXPECT_EQ(model().otherRuneModels.size(), before + 1);

    EXPECT_FALSE(mines.IsShown("content/mines/item_0/buffs"));
    tables.Write("PBCollectionConfig", "CollectionID,CollectionType,PrivilegeIDs,BookPoint\n101,1,1,0\n");
    tables.Write("PBPrivilegeConfig",
                 "PrivilegeID,PrivilegeTypeID,PrivilegeParameterA,PrivilegeParameterB\n1,15,1,10000\n");
    player<RuneMining>().FindPlace(3)->active = true;
    Keep();
    MessageCenter::SendMessage(TypableMessage(MessageType::Model_Rune_ActiveNextPlace_Success));
    EXPECT_THAT(readName(1), testing::HasSubstr("Crystal"));
    EXPECT_TRUE(mines.IsShown("content/mines/item_0/buffs")) << "the book finds more fragments";
    EXPECT_FALSE(mines.IsShown("content/mines/item_1/buffs"));
}

}  // namespace
}  // namespace game
