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
#include "tests/heroes/hero_pages_fixture.h"
#include "ui/alerts/alert_tag_identifies.h"
#include "ui/alerts/base_alert.h"
#include "ui/page_paths.h"

namespace game {
namespace {

using Tags = AlertTagIdentifies;

class RunePagesTest : public HeroPagesFixture {
  protected:
    static constexpr int32_t FANG = 1101, LAST_LEVEL_FOOD = 11101;

    RunePagesTest() {
        for (const char* name : {"PBGlyphConfig", "PBGlyphFieldConfig", "PBGlyphRandomConfig"})
            tables.Write(name, packer::ReadWhole(std::string("content/tables/") + name + ".csv"));
    }
    RuneController::Rune Get(int32_t runeId) {
        return player<RuneController>().GetRuneModelByUUID(player<RuneController>().ObtainRune(runeId)->id);
    }
    engine::Node* Rest(const char* path, const PageManager::Tag& tag = {}) {
        for (int frame = 0; frame < 3; ++frame) engine.Frame(0.02);
        BasePage* page = PageManager::GetPage(PageManager::GetPagePath(path, tag));
        auto* alert = dynamic_cast<BaseAlert*>(page);
        return alert && alert->com() ? &alert->com()->GetNode() : page ? page->root() : nullptr;
    }
    void Click(engine::Node* page, const char* path) {
        engine::Node* part = page ? page->Find(path) : nullptr;
        ASSERT_TRUE(part) << path;
        engine::PointerInput::Click(*part);
    }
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
        engine::Node* info = Rest(PagePaths::Alert, Tags::RUNE_INFO);
        ASSERT_TRUE(info);
        EXPECT_EQ(info->Find("mergeButton")->IsActive(), each.canMerge);
        EXPECT_EQ(info->Find("lock")->IsActive(), each.canLock);
        BaseAlert::CloseAlert(Tags::RUNE_INFO);
        Rest(PagePaths::Alert, Tags::RUNE_INFO);
    }
}

TEST_F(RunePagesTest, AChosenRuneGrowsByThoseThatAreMelted) {
    const auto fang = Get(FANG), locked = Get(FANG), food = Get(LAST_LEVEL_FOOD);
    locked->lockStatus = true;
    RuneSynthesis::OpenAlert(fang);
    engine::Node* page = Rest(PagePaths::Alert, Tags::RUNE_SYNTHESIS);
    ASSERT_TRUE(page);
    Click(page, "content/CollectionView/Viewport/Content/Cell_1");
    Rest(PagePaths::Alert, Tags::RUNE_SYNTHESIS);
    Click(page, "synthesisButton/PriceContent");
    Rest(PagePaths::Alert, Tags::RUNE_SYNTHESIS);
    EXPECT_TRUE(fang->growExp > 0 || fang->level > 1);
    EXPECT_FALSE(player<RuneController>().GetRuneModelByUUID(food->id));
    EXPECT_TRUE(player<RuneController>().GetRuneModelByUUID(locked->id)) << "a locked one isn't offered";
}

TEST_F(RunePagesTest, TheMinesShowOneOfThoseThatExcludeEachOther) {
    player<Wallet>().EarnCurrency(CurrencyType::ENERGY, 1000, true);
    ASSERT_TRUE(Door::Enter(Place::RuneMine));
    engine::Node* page = Rest(PagePaths::RuneMining);
    ASSERT_TRUE(page);
    const auto readName = [&](int mine) {
        return page->Find<engine::Text>(fmt::format("content/mines/item_{}/texts/name", mine))->GetText();
    };
    EXPECT_THAT(readName(1), testing::HasSubstr("Glow-worm"));
    EXPECT_FALSE(page->Find("content/mines/item_3"));

    const size_t before = model().otherRuneModels.size();
    Click(page, "content/mines/item_0/mineButton/PriceContent");
    EXPECT_TRUE(Rest(PagePaths::RuneMiningResult));
    EXPECT_EQ(model().otherRuneModels.size(), before + 1);

    EXPECT_FALSE(page->Find("content/mines/item_0/buffs")->IsActive());
    tables.Write("PBCollectionConfig", "CollectionID,CollectionType,PrivilegeIDs,BookPoint\n101,1,1,0\n");
    tables.Write("PBPrivilegeConfig",
                 "PrivilegeID,PrivilegeTypeID,PrivilegeParameterA,PrivilegeParameterB\n1,15,1,10000\n");
    player<RuneMining>().FindPlace(3)->active = true;
    MessageCenter::SendMessage(TypableMessage(MessageType::Model_Rune_ActiveNextPlace_Success));
    EXPECT_THAT(readName(1), testing::HasSubstr("Crystal"));
    EXPECT_TRUE(page->Find("content/mines/item_0/buffs")->IsActive()) << "the book finds more fragments";
    EXPECT_FALSE(page->Find("content/mines/item_1/buffs")->IsActive());
}

}  // namespace
}  // namespace game
