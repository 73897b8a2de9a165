#include "storage/save_scope.h"

#include "engine/scene/engine.h"
#include "player/user_context.h"
#include "storage/rows/gear_rows.h"
#include "storage/rows/player_rows.h"
#include "storage/save_trouble.h"
#include "tests/storage/storage_fixture.h"
#include "tests/storage/stored_gear.h"

namespace game {
namespace {

using testing::ElementsAre;
using testing::HasSubstr;

class SaveScopeTest : public StorageFixture {
  protected:
    // An action that can't be written: another player's row has no place in it.
    static void Fail(const std::function<void()>& saves) {
        const SaveScope action(PLAYER);
        saves();
        EXPECT_FALSE(DBController::UpdateOrInsert("player-0002", Gear("theirs")));
    }
};

TEST_F(SaveScopeTest, WritesAllOrNothing) {
    {
        const SaveScope action(PLAYER);
        ASSERT_TRUE(DBController::UpdateOrInsert(PLAYER, Gear("a")));
        const SaveScope inner(PLAYER);
        ASSERT_TRUE(DBController::UpdateOrInsert(PLAYER, DBCurrencyQuantity{1, 10, 4}));
    }
    DBController::DisposeUserConnection();
    EXPECT_THAT(GearsOf(PLAYER), ElementsAre("a"));
    EXPECT_EQ((*DBController::QueryFirst<DBCurrencyQuantity>(PLAYER))->spent, 4);

    Fail([] { ASSERT_TRUE(DBController::UpdateOrInsert(PLAYER, Gear("b"))); });
    EXPECT_THAT(GearsOf(PLAYER), ElementsAre("a"));
    EXPECT_THAT(log, HasSubstr("an action isn't saved"));
}

TEST_F(SaveScopeTest, ActionWhoseFileIsClosedInBetweenFails) {
    SaveScope action(PLAYER);
    ASSERT_TRUE(DBController::UpdateOrInsert(PLAYER, Gear("a")));
    DBController::DisposeUserConnection();
    EXPECT_FALSE(DBController::UpdateOrInsert(PLAYER, Gear("b")));
    EXPECT_FALSE(action.Finish());
    EXPECT_THAT(GearsOf(PLAYER), ElementsAre());
}

TEST_F(SaveScopeTest, DeletionsDuringALoginComeFirstInTheNextFullSave) {
    ASSERT_TRUE(DBController::UpdateOrInsertAll<DBGearModel>(PLAYER, {Gear("sold"), Gear("kept")}));
    AppState::IsValidByLoginFlow = false;
    EXPECT_EQ(*DBController::Delete(PLAYER, Gear("sold")), 0);
    EXPECT_EQ(*DBController::UpdateOrInsert(PLAYER, Gear("new")), 0);
    EXPECT_THAT(GearsOf(PLAYER), ElementsAre("sold", "kept")) << "nothing is written now";
    { const FullSaveScope tooEarly(PLAYER); }
    EXPECT_TRUE(FullSaveScope::IsDue(PLAYER));

    AppState::IsValidByLoginFlow = true;
    {
        const FullSaveScope fullSave(PLAYER);
        ASSERT_TRUE(DBController::UpdateOrInsertAll<DBGearModel>(PLAYER, {Gear("kept"), Gear("new")}));
    }
    EXPECT_THAT(GearsOf(PLAYER), ElementsAre("kept", "new"));
    EXPECT_FALSE(FullSaveScope::IsDue(PLAYER));
}

TEST_F(SaveScopeTest, WhatIsYetToDeleteGoesWithThePlayersStateInMemory) {
    AppState::IsValidByLoginFlow = false;
    {
        engine::Engine engine;
        const UserContext player(PLAYER);
        ASSERT_TRUE(DBController::Delete(PLAYER, Gear("sold")));
        EXPECT_TRUE(FullSaveScope::IsDue(PLAYER));
    }
    EXPECT_FALSE(FullSaveScope::IsDue(PLAYER));
}

TEST_F(SaveScopeTest, SaveAfterAFailedActionSavesEverything) {
    std::vector<DBGearModel> gears = {Gear("a"), Gear("b")};
    ASSERT_TRUE(DBController::UpdateOrInsertAll(PLAYER, gears));
    FullSaveScope::SetSaveAll([&](const std::string& userId) {
        const FullSaveScope fullSave(userId);
        EXPECT_TRUE(DBController::UpdateOrInsertAll(userId, gears));
    });
    gears = {Gear("b", 5)};
    Fail([&] {
        ASSERT_TRUE(DBController::Delete(PLAYER, Gear("a")));
        ASSERT_TRUE(DBController::UpdateOrInsertAll(PLAYER, gears));
    });
    EXPECT_THAT(GearsOf(PLAYER), ElementsAre("a", "b"));

    ASSERT_TRUE(DBController::UpdateOrInsert(PLAYER, DBCurrencyQuantity{1, 10, 4}));
    EXPECT_EQ(*DBController::QueryAll<DBGearModel>(PLAYER), gears)
        << "the sold gear is gone, the level is there";
    EXPECT_FALSE(FullSaveScope::IsDue(PLAYER));
}

TEST_F(SaveScopeTest, ThePlayerIsToldOnceUntilASaveSucceedsAgain) {
    int told = 0;
    SaveTrouble::SetTeller([&](const std::string&, const engine::Error&) { ++told; });
    for (int i = 0; i < 3; ++i) Fail([] {});
    { const SaveScope nothingToWrite(PLAYER); }
    Fail([] {});
    EXPECT_EQ(told, 1);
    ASSERT_TRUE(DBController::UpdateOrInsert(PLAYER, Gear("a")));
    Fail([] {});
    EXPECT_EQ(told, 2);
    SaveTrouble::SetTeller({});
}

TEST_F(SaveScopeTest, NothingIsWrittenAfterAFailureEvenIfTheDatabaseHasRolledBackByItself) {
    Fail([] {});
    FullSaveScope::SetSaveAll([](const std::string& userId) {
        (*DBController::GetUserDB(userId))->RollBack();  // a full disk does that
        Fail([] {});
    });
    EXPECT_FALSE(DBController::UpdateOrInsert(PLAYER, Gear("a")));
    EXPECT_THAT(GearsOf(PLAYER), ElementsAre());
}

}  // namespace
}  // namespace game
