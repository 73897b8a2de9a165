#include "storage/db_controller.h"

#include <fstream>

#include "storage/rows/hero_rows.h"
#include "storage/user_tables.h"
#include "tests/storage/storage_fixture.h"
#include "tests/storage/stored_gear.h"

namespace game {
namespace {

using testing::ElementsAre;
using testing::HasSubstr;

class DBControllerTest : public StorageFixture {
  protected:
    static void WriteAt(const std::filesystem::path& path, int64_t place, const std::string& bytes) {
        std::fstream file(path, std::ios::in | std::ios::out | std::ios::binary);
        file.seekp(place);
        file << bytes;
    }
};

TEST_F(DBControllerTest, EveryTableKeepsARow) {
    ASSERT_TRUE(DBController::CheckThenPrepareUserDB(PLAYER));
    UserTables::ForEach([]<class Row> { EXPECT_EQ(*DBController::Count<Row>(PLAYER), 0); });

    const DBHeroModel hero{.Id = "h1",
                           .hero_id = 3,
                           .hero_initialSkills = "SKILL_BAR\n1\n2\n",
                           .hero_isNew = true,
                           .hero_gears = {{1, 0, 255}},
                           .hero_power_records = 1.5};
    const DBStoreItemModel offer{.Id = 4'000'000'000u, .title = "Gem \"pack\"; -- 100%"};
    const DBFlagModel flags{.lastRequestMailTime = -1, .badge = int64_t(1) << 62};
    ASSERT_TRUE(DBController::UpdateOrInsert(PLAYER, hero));
    ASSERT_TRUE(DBController::UpdateOrInsert(PLAYER, offer));
    ASSERT_TRUE(DBController::UpdateOrInsert(PLAYER, flags));
    DBController::DisposeUserConnection();

    EXPECT_EQ(**DBController::QueryFirst<DBHeroModel>(PLAYER), hero);
    EXPECT_EQ(**DBController::QueryFirst<DBStoreItemModel>(PLAYER), offer);
    EXPECT_EQ(**DBController::QueryFirst<DBFlagModel>(PLAYER), flags);
    EXPECT_EQ(*DBController::QueryFirst<DBPassModel>(PLAYER), std::nullopt);
}

TEST_F(DBControllerTest, RowSavedAgainKeepsItsPlace) {
    EXPECT_EQ(*DBController::UpdateOrInsertAll<DBGearModel>(PLAYER, {Gear("b"), Gear("a"), Gear("c")}), 3);
    ASSERT_TRUE(DBController::UpdateOrInsert(PLAYER, Gear("b", 9)));
    EXPECT_THAT(GearsOf(PLAYER), ElementsAre("b", "a", "c"));
    EXPECT_EQ((*DBController::Query<DBGearModel>(PLAYER, "ORDER BY gear_level DESC"))[0], Gear("b", 9));
    EXPECT_EQ(*DBController::Delete(PLAYER, Gear("a")), 1);
    EXPECT_EQ(*DBController::Delete(PLAYER, Gear("a")), 0);
    EXPECT_EQ(*DBController::Count<DBGearModel>(PLAYER), 2);
    EXPECT_EQ(*DBController::DeleteAll<DBGearModel>(PLAYER), 2);
}

TEST_F(DBControllerTest, TablesOfOneRowHaveOnlyOne) {
    ASSERT_TRUE(DBController::UpdateOrInsert(PLAYER, DBPersonalHealthyDataModel{.DATA_ID = 5, .Cm = 170}));
    ASSERT_TRUE(DBController::UpdateOrInsert(PLAYER, DBPersonalHealthyDataModel{.DATA_ID = 6, .Cm = 171}));
    const auto rows = *DBController::QueryAll<DBPersonalHealthyDataModel>(PLAYER);
    ASSERT_EQ(rows.size(), 1u);
    EXPECT_EQ(rows[0].DATA_ID, 10086);
    EXPECT_EQ(rows[0].Cm, 171);
}

TEST_F(DBControllerTest, EachCallGoesToItsPlayersFile) {
    ASSERT_TRUE(DBController::UpdateOrInsert(PLAYER, Gear("mine")));
    ASSERT_TRUE(DBController::UpdateOrInsert("player-0002", Gear("theirs")));
    ASSERT_TRUE(DBController::Delete(PLAYER, Gear("theirs")));
    EXPECT_THAT(GearsOf("player-0002"), ElementsAre("theirs"));
    EXPECT_THAT(GearsOf(PLAYER), ElementsAre("mine"));
}

TEST_F(DBControllerTest, IdsThatCannotNameAFileAreRefused) {
    for (const char* id : {"", "../../appModel", "appModel", "a/b", "a.b", "ä"})
        EXPECT_FALSE(DBController::UpdateOrInsert(id, Gear("x"))) << id;
    EXPECT_TRUE(DBController::UpdateOrInsert("short", Gear("x")));
    EXPECT_THAT(GearsOf("short"), ElementsAre("x"));
}

TEST_F(DBControllerTest, DeletedPlayerBeginsAnew) {
    ASSERT_TRUE(DBController::UpdateOrInsert(PLAYER, Gear("a")));
    ASSERT_TRUE(DBController::DeleteUserDB(PLAYER));
    EXPECT_FALSE(DBController::IsUserDBExists(PLAYER));
    EXPECT_THAT(GearsOf(PLAYER), ElementsAre());
}

TEST_F(DBControllerTest, DamagedPlayerFileIsAnErrorAndMovesWithItsJournals) {
    ASSERT_TRUE(DBController::UpdateOrInsert(PLAYER, Gear("a")));
    DBController::DisposeUserConnection();
    const std::string path = DBController::GetUserDBPath(PLAYER).string();
    WriteAt(path, 100, "DAMAGE");
    const auto gears = DBController::QueryAll<DBGearModel>(PLAYER);
    ASSERT_FALSE(gears);
    EXPECT_TRUE(Database::IsDamage(gears.GetError()));

    for (const char* ending : {"-journal", "-wal"}) std::ofstream(path + ending) << "of the old file";
    // Where a journal can't be moved, the file stays with it: a new one would take the journal for its own.
    std::filesystem::create_directories(path + "-journal_backup/full");
    EXPECT_FALSE(DBController::MoveUserDBAside(PLAYER));
    EXPECT_TRUE(std::filesystem::exists(path));
    std::filesystem::remove_all(path + "-journal_backup");
    ASSERT_TRUE(DBController::MoveUserDBAside(PLAYER));
    for (const char* moved : {"_backup", "-journal_backup", "-wal_backup"})
        EXPECT_TRUE(std::filesystem::exists(path + moved)) << moved;
    EXPECT_THAT(GearsOf(PLAYER), ElementsAre());

    ASSERT_TRUE(DBController::MoveUserDBAside(PLAYER));
    EXPECT_TRUE(std::filesystem::exists(path + "_backup"));
    EXPECT_FALSE(std::filesystem::exists(path + "-wal_backup")) << "it belongs to the older backup";
}

TEST_F(DBControllerTest, DamagedAppDatabaseIsReplacedWhereverTheDamageIs) {
    for (const int64_t place : {0, 5000}) {
        ASSERT_TRUE(DBController::SaveDBAppModel({.uuid = "u"}));
        DBController::CloseAppConnection();
        WriteAt(DBController::GetAppDBPath(), place, "DAMAGE");
        log.clear();
        EXPECT_EQ(*DBController::QueryDBAppModel(), std::nullopt) << place;
        EXPECT_THAT(log, HasSubstr("appModel.db"));
        EXPECT_TRUE(std::filesystem::exists(DBController::GetAppDBPath().string() + "_backup"));
    }
}

// A journal that stayed behind would be played into the new file.
TEST_F(DBControllerTest, DeletedAppDatabaseTakesItsJournalsWithIt) {
    ASSERT_TRUE(DBController::SaveDBAppModel({.uuid = "u"}));
    DBController::CloseAppConnection();
    const std::string path = DBController::GetAppDBPath().string();
    for (const char* ending : {"-journal", "-wal"}) std::ofstream(path + ending) << "of the old file";
    ASSERT_TRUE(DBController::DeleteAppDB());
    for (const char* ending : {"", "-journal", "-wal"}) EXPECT_FALSE(std::filesystem::exists(path + ending));
    EXPECT_EQ(*DBController::QueryDBAppModel(), std::nullopt);
}

TEST_F(DBControllerTest, AppDatabaseHasRoomForASecondConnection) {
    ASSERT_TRUE(DBController::SaveDBAppModel({.uuid = "u"}));
    const auto second = DBController::Temp_PrepareAppDB();
    ASSERT_TRUE(second);
    EXPECT_EQ((*second)->Query<DBAppModel>()->at(0).uuid, "u");
}

TEST_F(DBControllerTest, MissingKeyCostsNoFile) {
    ASSERT_TRUE(DBController::SaveDBAppModel({.uuid = "u"}));
    ASSERT_TRUE(DBController::UpdateOrInsert(PLAYER, Gear("a")));
    DBController::CloseAppConnection();
    DBController::DisposeUserConnection();
    for (const char* name : {"storage.appKey", "storage.playerKeyEnding"}) Settings::Set(name, "");
    EXPECT_FALSE(DBController::QueryDBAppModel());
    EXPECT_FALSE(DBController::QueryAll<DBGearModel>(PLAYER));
    SetKeys();
    EXPECT_EQ((*DBController::QueryDBAppModel())->uuid, "u");
    EXPECT_THAT(GearsOf(PLAYER), ElementsAre("a"));
}

TEST_F(DBControllerTest, DevelopmentLeavesThePlayersFilesAlone) {
    ASSERT_TRUE(DBController::UpdateOrInsert(PLAYER, Gear("a")));
    Settings::Set("app.development", "on");
    EXPECT_THAT(GearsOf(PLAYER), ElementsAre());
    Settings::Set("app.development", "off");
    EXPECT_THAT(GearsOf(PLAYER), ElementsAre("a"));
}

}  // namespace

// What an older version of the app knew of the tables.
namespace old {

struct DBGearModel {
    std::string uuid;
    int32_t gear_id = 0;

    ROW(DBGearModel, uuid, gear_id)
};

struct DBTutorialModel {
    std::string Id;
    int32_t TutorialChapter = 0;

    ROW(DBTutorialModel, Id, TutorialChapter)
};

}  // namespace old

namespace {

TEST_F(DBControllerTest, OldFileGainsColumnsAndNewOneKeepsItsOwn) {
    const auto open = [&](const RowType& table) {
        auto database = *Database::Open(device.facts.dataFolder / "old.db", "key");
        EXPECT_TRUE(database->Prepare({&table, 1}));
        return database;
    };
    old::DBGearModel gear{"a", 5};
    ASSERT_TRUE(open(ROW_TYPE<old::DBGearModel>)->Save<old::DBGearModel>({&gear, 1}));
    const DBGearModel levelled = Gear("a", 12);
    {
        const auto database = open(ROW_TYPE<DBGearModel>);
        EXPECT_EQ((*database->Query<DBGearModel>())[0], (DBGearModel{.uuid = "a", .gear_id = 5}));
        ASSERT_TRUE(database->Save<DBGearModel>({&levelled, 1}));
    }
    ASSERT_TRUE(open(ROW_TYPE<old::DBGearModel>)->Save<old::DBGearModel>({&gear, 1}));
    EXPECT_EQ((*open(ROW_TYPE<DBGearModel>)->Query<DBGearModel>())[0].gear_level, 12);
}

TEST_F(DBControllerTest, OldFileIsStillToBeMigrated) {
    const auto path = device.facts.dataFolder / "old.db";
    const old::DBTutorialModel stored{"65535", 103};
    {
        const auto database = *Database::Open(path, "key");
        ASSERT_TRUE(database->Prepare({&ROW_TYPE<old::DBTutorialModel>, 1}));
        ASSERT_TRUE(database->Save<old::DBTutorialModel>({&stored, 1}));
    }
    const auto database = *Database::Open(path, "key");
    ASSERT_TRUE(database->Prepare({&ROW_TYPE<DBTutorialModel>, 1}));
    EXPECT_TRUE(DBTutorialModel().MigrateVersion413) << "a new player needs none";
    const DBTutorialModel tutorial = database->Query<DBTutorialModel>()->at(0);
    EXPECT_EQ(tutorial.TutorialChapter, 103);
    EXPECT_FALSE(tutorial.MigrateVersion413);
}

}  // namespace
}  // namespace game
