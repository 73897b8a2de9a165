/*
 * Opens, shares, deletes and moves aside the database files: one for the app and one for each
 * player. Reads and saves of the app's rows go through GetApp, which opens the file when needed
 * and keeps it in s_app; GetUserDB does the same for a player with s_user, which is replaced when
 * the player changes. Both compare the open file's path with the wanted one, so a switch of the
 * development setting also leads to a new connection. The shared connection to a file is closed
 * before that file is deleted or moved.
 */
#include "storage/db_controller.h"

#include <mutex>

#include "app/settings.h"
#include "engine/base/device.h"
#include "engine/base/log.h"
#include "engine/base/static_state.h"
#include "storage/user_tables.h"

namespace game {
namespace {

namespace fs = std::filesystem;
using engine::Error;
using engine::Result;

constexpr size_t MAX_USER_ID = 64;
constexpr size_t KEY_BEGINS = 5;  // the characters of the player's id that go into his key
constexpr size_t KEY_LENGTH = 4;
constexpr const char* BACKUP_ENDING = "_backup";

constexpr RowType APP_TABLES[] = {ROW_TYPE<DBAppModel>, ROW_TYPE<DBMemberModel>};

// The two shared connections. No lock guards them: work on another thread takes a connection of
// its own from ConnectUserDB, which doesn't touch them.
std::unique_ptr<Database> s_app;
std::unique_ptr<Database> s_user;
const engine::StaticState s_dbControllerState(engine::StaticState::OfProcess, [] {
    DBController::CloseAppConnection();
    DBController::DisposeUserConnection();
});

bool IsDevelopment() { return Settings::IsOn("app.development"); }

// Development has a folder of its own: its key would make a player's files look damaged.
fs::path GetFolder() {
    const fs::path& folder = engine::Device::Current().facts.dataFolder;
    return IsDevelopment() ? folder / "development" : folder;
}

// Empty when the settings lack it.
std::string GetPassword(const std::string& userId) {
    if (IsDevelopment()) return Settings::Get("storage.developmentKey");
    if (userId.empty()) return Settings::Get("storage.appKey");
    const std::string ending = Settings::Get("storage.playerKeyEnding");
    if (ending.empty()) return "";
    std::string id = userId;
    // A short id is filled up with zeros to nine characters, so that substr finds its four:
    // "player12" becomes "player120" and gives "r120", while "42" gives "0000". A change here
    // would lock players out of the files they already have.
    id.resize(std::max(id.size(), KEY_BEGINS + KEY_LENGTH), '0');
    return id.substr(KEY_BEGINS, KEY_LENGTH) + ending;
}

// With no dot or slash allowed, an id can't lead out of the folder. The characters are taken as
// unsigned because isalnum is undefined for negative values, and the limit of 0x80 keeps a
// locale's own letters out.
bool IsUserId(const std::string& userId) {
    return !userId.empty() && userId.size() <= MAX_USER_ID &&
           std::all_of(userId.begin(), userId.end(),
                       [](unsigned char c) { return c < 0x80 && (std::isalnum(c) || c == '-' || c == '_'); });
}

// Does something with a database file and with whatever may belong to it. The file itself comes last: a
// journal that stayed behind alone would be played into the next file of that name.
template <class Work>
Result<void> ForEachFile(const fs::path& database, Work work) {
    for (const char* ending : {"-journal", "-wal", "-shm", ""}) {
        const fs::path file = database.string() + ending;
        std::error_code error;
        work(file, error);
        // Stopping at the first failure leaves the database itself in place while one of its
        // journals couldn't be dealt with.
        if (error) return Error{fmt::format("{}: {}", file.filename().string(), error.message())};
    }
    return {};
}

Result<void> DeleteFiles(const fs::path& database) {
    return ForEachFile(database,
                       [](const fs::path& file, std::error_code& error) { fs::remove(file, error); });
}

Result<void> MoveAside(const fs::path& database) {
    std::error_code ignored;
    const bool isThere = fs::exists(database, ignored);
    return ForEachFile(database, [&](const fs::path& file, std::error_code& error) {
        // The ending follows the whole name: "appModel.db-wal" becomes "appModel.db-wal_backup".
        // The rename replaces an older backup of the same name.
        const fs::path backup = file.string() + BACKUP_ENDING;
        if (fs::exists(file, error))
            fs::rename(file, backup, error);
        else if (isThere)
            fs::remove(backup, error);  // an older backup's journal would be played into the new one
    });
}

Result<std::unique_ptr<Database>> Open(const fs::path& file, const std::string& key,
                                       std::span<const RowType> tables) {
    // Two who set up a new file at once would find it locked.
    static std::mutex s_lock;
    // Held until Prepare is done, since that is what creates the tables. Connections for the
    // background thread pass through here too.
    const std::scoped_lock opening(s_lock);
    std::error_code ignored;
    fs::create_directories(file.parent_path(), ignored);
    Result<std::unique_ptr<Database>> database = Database::Open(file, key);
    if (!database) return database;
    if (const Result<void> prepared = (*database)->Prepare(tables); !prepared) return prepared.GetError();
    return database;
}

Result<std::unique_ptr<Database>> OpenApp() {
    Result<std::unique_ptr<Database>> database =
        Open(DBController::GetAppDBPath(), GetPassword(""), APP_TABLES);
    if (!database) return database;
    // Reads the whole file, but only when a connection is opened: CheckThenPrepareAppDB returns
    // early while the right one is open.
    if (const Result<void> checked = (*database)->Check(); !checked) return checked.GetError();
    return database;
}

// The pointer still belongs to s_app and ends with it, so fetch it anew for each operation instead
// of keeping it.
Result<Database*> GetApp() {
    if (const Result<void> prepared = DBController::CheckThenPrepareAppDB(); !prepared)
        return prepared.GetError();
    return s_app.get();
}

}  // namespace

// --------------------------------------------------------------------------------------- the app's database

fs::path DBController::GetAppDBPath() { return GetFolder() / "appModel.db"; }

Result<void> DBController::CheckThenPrepareAppDB() {
    if (s_app && s_app->GetPath() == GetAppDBPath()) return {};
    s_app.reset();
    Result<std::unique_ptr<Database>> database = OpenApp();
    // Only damage leads to a new file. After another error the file stays where it is, because
    // moving it would cost the app its rows for a trouble that may pass.
    if (!database && Database::IsDamage(database.GetError())) {
        engine::LogError(database.GetError().message +
                         "; it is moved aside, and the app starts with a new one");
        if (const Result<void> moved = MoveAside(GetAppDBPath()); !moved) return moved;
        database = OpenApp();
    }
    // There is no third attempt: if the new file fails as well, s_app stays empty and the next
    // call begins again.
    if (!database) return database.GetError();
    s_app = std::move(*database);
    return {};
}

Result<std::optional<DBAppModel>> DBController::QueryDBAppModel() {
    const Result<Database*> app = GetApp();
    if (!app) return app.GetError();
    auto rows = (*app)->Query<DBAppModel>("LIMIT 1");
    if (!rows) return rows.GetError();
    return rows->empty() ? std::optional<DBAppModel>() : std::optional<DBAppModel>(std::move(rows->front()));
}

Result<void> DBController::SaveDBAppModel(const DBAppModel& row, const std::vector<DBMemberModel>& members) {
    const Result<Database*> app = GetApp();
    if (!app) return app.GetError();
    if (Result<void> begun = (*app)->Begin(); !begun) return begun;
    // The braces make a span over the one row without copying it. If this save fails, the members
    // are skipped, and a failure of either save ends in RollBack.
    Result<int> saved = (*app)->Save<DBAppModel>({&row, 1});
    if (saved) saved = (*app)->Save<DBMemberModel>(members);
    if (saved) return (*app)->Commit();
    (*app)->RollBack();
    return saved.GetError();
}

Result<std::vector<DBMemberModel>> DBController::QueryMemberModels() {
    const Result<Database*> app = GetApp();
    if (!app) return app.GetError();
    return (*app)->Query<DBMemberModel>();
}

void DBController::CloseAppConnection() { s_app.reset(); }

Result<void> DBController::DeleteAppDB() {
    CloseAppConnection();
    return DeleteFiles(GetAppDBPath());
}

Result<std::unique_ptr<Database>> DBController::Temp_PrepareAppDB() {
    // Prepares only the first table, that of DBAppModel, and runs no Check. A damaged file is
    // reported, not moved aside.
    return Open(GetAppDBPath(), GetPassword(""), {APP_TABLES, 1});
}

// -------------------------------------------------------------------------------------- a player's database

fs::path DBController::GetUserDBPath(const std::string& userId) {
    const fs::path path = IsUserId(userId) ? GetFolder() / (userId + ".db") : fs::path();
    // The id "appModel" passes IsUserId but would name the app's own file, so it gets an empty
    // path as well.
    return path == GetAppDBPath() ? fs::path() : path;
}

bool DBController::IsUserDBExists(const std::string& userId) {
    std::error_code ignored;
    const fs::path path = GetUserDBPath(userId);
    return !path.empty() && fs::exists(path, ignored);
}

Result<void> DBController::CheckThenPrepareUserDB(const std::string& userId) {
    if (s_user && s_user->GetPath() == GetUserDBPath(userId)) return {};
    // Replacing the connection between Begin and Commit would lose what the other player's action
    // has written so far.
    if (s_user && s_user->IsWriting()) return Error{"another player's action is being saved"};
    // The old connection goes before the new one is tried, so after a failure, even for an id that
    // can't name a file, no player's file is open.
    DisposeUserConnection();
    Result<std::unique_ptr<Database>> database = ConnectUserDB(userId);
    if (!database) return database.GetError();
    s_user = std::move(*database);
    return {};
}

Result<std::unique_ptr<Database>> DBController::ConnectUserDB(const std::string& userId) {
    const fs::path path = GetUserDBPath(userId);
    if (path.empty()) return Error{"the player's id can't name a file"};
    engine::LogInfo("CheckThenCreateTables");
    Result<std::unique_ptr<Database>> database = Open(path, GetPassword(userId), USER_TABLES);
    if (!database) engine::LogWarning("CheckThenCreateTables, exception = " + database.GetError().message);
    return database;
}

// The pointer holds until another player is asked for or the connection is disposed of.
Result<Database*> DBController::GetUserDB(const std::string& userId) {
    if (const Result<void> prepared = CheckThenPrepareUserDB(userId); !prepared) return prepared.GetError();
    return s_user.get();
}

void DBController::DisposeUserConnection() { s_user.reset(); }

Result<void> DBController::DeleteUserDB(const std::string& userId) {
    const fs::path path = GetUserDBPath(userId);
    if (path.empty()) return {};
    // Another player's open connection stays. One that came from ConnectUserDB isn't known here;
    // its owner has to close it.
    if (s_user && s_user->GetPath() == path) DisposeUserConnection();
    FullSaveScope::Forget(userId);
    return DeleteFiles(path);
}

Result<void> DBController::MoveUserDBAside(const std::string& userId) {
    const fs::path path = GetUserDBPath(userId);
    if (path.empty()) return {};
    if (s_user && s_user->GetPath() == path) DisposeUserConnection();
    FullSaveScope::Forget(userId);
    // The next GetUserDB for this player then creates an empty file with all its tables.
    return MoveAside(path);
}

}  // namespace game
