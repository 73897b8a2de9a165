#include "storage/db_controller.h"

#include <fstream>

#include "engine/base/log.h"
#include "storage/user_tables.h"
#include "tests/storage/storage_fixture.h"

namespace game {
namespace {

using testing::ElementsAre;
using testing::HasSubstr;

class DBControllerTest : public StorageFixture {
  protected:
    static DBGearModel Gear(const std::string& uuid, int level = 1) { return {.uuid = uuid, .gear_id = 7, .gear_level = level}; }
    static std::vector<std::string> GearsOf(const std::string& userId) {
        std::vector<std::string> uuids;
        for (const DBGearModel& gear : *DBController::QueryAll<DBGearModel>(userId)) uuids.push_back(gear.uuid);
        return uuids;
    }
};

TEST_F(DBControllerTest, EveryTableKeepsARow) {
    ASSERT_TRUE(DBController::CheckThenPrepareUserDB(PLAYER));
    EXPECT_EQ(std::size(USER_TABLES), 49u);

    DBHeroModel hero{.Id = "h1", .hero_id = 3, .hero_initialSkills = "SKILL_BAR\n1\n2\n", .hero_isNew = true, .hero_gears = {{1, 0, 255}}, .hero_power_records = 1.5};
    DBStoreItemModel offer{.Id = 4'000'000'000u, .title = "Gem \"pack\"; -- 100%"};
    DBFlagModel flags{.lastRequestMailTime = -1, .badge = int64_t(1) << 62};
    ASSERT_TRUE(DBController::UpdateOrInsert(PLAYER, hero));
    ASSERT_TRUE(DBController::UpdateOrInsert(PLAYER, offer));
    ASSERT_TRUE(DBController::UpdateOrInsert(PLAYER, flags));
    DBController::DisposeUserConnection();

    EXPECT_EQ(**DBController::QueryFirst<DBHeroModel>(PLAYER), hero);
    EXPECT_EQ(**DBController::QueryFirst<DBStoreItemModel>(PLAYER), offer);
    EXPECT_EQ(**DBController::QueryFirst<DBFlagModel>(PLAYER), flags);
    EXPECT_EQ(*DBController::QueryFirst<DBPassModel>(PLAYER), std::nullopt);
}

TEST_F(DBControllerTest, SavesOverTheSameKeyAndDeletes) {
    ASSERT_TRUE(DBController::UpdateOrInsertAll<DBGearModel>(PLAYER, {Gear("a"), Gear("b"), Gear("a", 9)}));
    EXPECT_THAT(*DBController::Count<DBGearModel>(PLAYER), 2);
    EXPECT_EQ((*DBController::Query<DBGearModel>(PLAYER, "ORDER BY gear_level DESC"))[0].gear_level, 9);
    ASSERT_TRUE(DBController::Delete(PLAYER, Gear("a")));
    EXPECT_THAT(GearsOf(PLAYER), ElementsAre("b"));
}

TEST_F(DBControllerTest, EachCallGoesToItsPlayersFile) {
    ASSERT_TRUE(DBController::UpdateOrInsert(PLAYER, Gear("mine")));
    ASSERT_TRUE(DBController::UpdateOrInsert("player-0002", Gear("theirs")));
    ASSERT_TRUE(DBController::Delete(PLAYER, Gear("theirs")));
    EXPECT_THAT(GearsOf("player-0002"), ElementsAre("theirs"));
    EXPECT_THAT(GearsOf(PLAYER), ElementsAre("mine"));
}

TEST_F(DBControllerTest, IdsThatCannotNameAFileAreRefused) {
    for (const char* id : {"", "../../appModel", "a/b", "a.b", "ä"}) EXPECT_FALSE(DBController::UpdateOrInsert(id, Gear("x"))) << id;
    EXPECT_TRUE(DBController::UpdateOrInsert("short", Gear("x")));
    EXPECT_THAT(GearsOf("short"), ElementsAre("x"));
}

TEST_F(DBControllerTest, DeletionsDuringALoginAreMadeUpFor) {
    ASSERT_TRUE(DBController::UpdateOrInsertAll<DBGearModel>(PLAYER, {Gear("sold"), Gear("kept")}));
    AppState::IsValidByLoginFlow = false;
    ASSERT_TRUE(DBController::Delete(PLAYER, Gear("sold")));
    ASSERT_TRUE(DBController::UpdateOrInsert(PLAYER, Gear("new")));
    EXPECT_THAT(GearsOf(PLAYER), ElementsAre("sold", "kept")) << "nothing is written now";

    AppState::IsValidByLoginFlow = true;
    ASSERT_TRUE(DBController::RunSkippedDeletes(PLAYER));
    EXPECT_THAT(GearsOf(PLAYER), ElementsAre("kept"));
}

TEST_F(DBControllerTest, ScopeWritesAllOrNothing) {
    {
        const SaveScope action(PLAYER);
        ASSERT_TRUE(DBController::UpdateOrInsert(PLAYER, Gear("a")));
        const SaveScope inner(PLAYER);
        ASSERT_TRUE(DBController::UpdateOrInsert(PLAYER, DBCurrencyQuantity{1, 10, 4}));
    }
    EXPECT_THAT(GearsOf(PLAYER), ElementsAre("a"));

    const auto previous = engine::SetLogWriter([](engine::LogKind, std::string_view) {});
    {
        const SaveScope action(PLAYER);
        ASSERT_TRUE(DBController::UpdateOrInsert(PLAYER, Gear("b")));
        EXPECT_FALSE(DBController::UpdateOrInsert("player-0002", Gear("c"))) << "another player has no part in it";
    }
    engine::SetLogWriter(previous);
    EXPECT_THAT(GearsOf(PLAYER), ElementsAre("a"));
    EXPECT_TRUE(DBController::NeedsFullSave(PLAYER));
    DBController::FullSaveDone(PLAYER);
}

}  // namespace

struct OldGear {
    std::string uuid;
    int32_t gear_id = 0;
};
ROW(OldGear, uuid, gear_id)

namespace {

constexpr RowType OLD_GEAR{"DBGearModel", OldGearColumns};

TEST_F(DBControllerTest, OldFileGainsColumnsAndNewOneKeepsItsOwn) {
    const auto path = device.facts.dataFolder / "old.db";
    auto database = *Database::Open(path, "key");
    ASSERT_TRUE(database->Prepare(OLD_GEAR));
    OldGear old{"a", 5};
    ASSERT_TRUE(database->Save(OLD_GEAR, &old));
    database = *Database::Open(path, "key");
    ASSERT_TRUE(database->Prepare(ROW_TYPE<DBGearModel>));
    EXPECT_EQ((*database->Query<DBGearModel>())[0], (DBGearModel{.uuid = "a", .gear_id = 5}));

    // An older version of the app writes the same row: what it doesn't know stays.
    const DBGearModel levelled = Gear("a", 12);
    ASSERT_TRUE(database->Save(ROW_TYPE<DBGearModel>, &levelled));
    database = *Database::Open(path, "key");
    old.gear_id = 6;
    ASSERT_TRUE(database->Save(OLD_GEAR, &old));
    EXPECT_EQ((*database->Query<DBGearModel>())[0].gear_level, 12);
}

TEST_F(DBControllerTest, DamagedAppDatabaseIsMovedAside) {
    std::ofstream(DBController::GetAppDBPath()) << std::string(4096, 'x');
    std::string log;
    const auto previous = engine::SetLogWriter([&](engine::LogKind, std::string_view text) { log += text; });
    EXPECT_EQ(*DBController::QueryDBAppModel(), std::nullopt);
    engine::SetLogWriter(previous);
    EXPECT_THAT(log, HasSubstr("appModel.db"));
    EXPECT_TRUE(std::filesystem::exists(DBController::GetAppDBPath().string() + ".damaged1"));
    ASSERT_TRUE(DBController::SaveDBAppModel({.uuid = "u"}));
    EXPECT_EQ((*DBController::QueryDBAppModel())->uuid, "u");
}

TEST_F(DBControllerTest, WrongKeyIsDamageAndAnErrorNotNothing) {
    ASSERT_TRUE(DBController::UpdateOrInsert(PLAYER, Gear("a")));
    DBController::DisposeUserConnection();
    Settings::Set("storage.playerKeyEnding", "another");
    const auto gears = DBController::QueryAll<DBGearModel>(PLAYER);
    ASSERT_FALSE(gears);
    EXPECT_TRUE(Database::IsDamage(gears.GetError()));

    ASSERT_TRUE(DBController::MoveUserDBAside(PLAYER));
    EXPECT_THAT(GearsOf(PLAYER), ElementsAre()) << "no journal of the old file is played into the new one";
}

TEST_F(DBControllerTest, DevelopmentLeavesThePlayersFilesAlone) {
    ASSERT_TRUE(DBController::UpdateOrInsert(PLAYER, Gear("a")));
    Settings::Set("app.development", "on");
    EXPECT_THAT(GearsOf(PLAYER), ElementsAre());
    Settings::Set("app.development", "off");
    EXPECT_THAT(GearsOf(PLAYER), ElementsAre("a"));
}

}  // namespace
}  // namespace game
