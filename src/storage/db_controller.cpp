#include "storage/db_controller.h"

#include <map>
#include <set>

#include "app/app_state.h"
#include "app/settings.h"
#include "engine/base/device.h"
#include "engine/base/log.h"
#include "storage/user_tables.h"

namespace game {
namespace {

namespace fs = std::filesystem;
using engine::Error;
using engine::Result;

constexpr size_t MAX_USER_ID = 64;
constexpr size_t KEY_BEGINS = 5;  // the characters of the player's id that go into his key
constexpr size_t KEY_LENGTH = 4;

constexpr RowType APP_TABLES[] = {ROW_TYPE<DBAppModel>, ROW_TYPE<DBMemberModel>};

// One player's action that is being written.
struct Action {
    std::string userId;
    int depth = 0;
    bool hasBegun = false;
    std::optional<Error> failure;
};

struct State {
    std::unique_ptr<Database> app;
    std::unique_ptr<Database> user;
    Action action;
    std::map<std::string, std::vector<std::function<Result<void>(Database&)>>> skippedDeletes;
    std::set<std::string> needsFullSave;
};
State& GetState() {
    static State s_state;
    return s_state;
}

bool IsDevelopment() { return Settings::IsOn("app.development"); }

// Development has a folder of its own: its key would make a player's files look damaged.
fs::path GetFolder() {
    const fs::path& folder = engine::Device::Current().facts.dataFolder;
    return IsDevelopment() ? folder / "development" : folder;
}

std::string GetPassword(const std::string& userId) {
    if (IsDevelopment()) return Settings::Get("storage.developmentKey");
    if (userId.empty()) return Settings::Get("storage.appKey");
    std::string id = userId;
    id.resize(std::max(id.size(), KEY_BEGINS + KEY_LENGTH), '0');
    return id.substr(KEY_BEGINS, KEY_LENGTH) + Settings::Get("storage.playerKeyEnding");
}

bool IsUserId(const std::string& userId) {
    return !userId.empty() && userId.size() <= MAX_USER_ID &&
           std::all_of(userId.begin(), userId.end(),
                       [](unsigned char c) { return c < 0x80 && (std::isalnum(c) || c == '-' || c == '_'); });
}

// What belongs to a database file must go where it goes: a journal left behind would be played into the next
// one.
constexpr const char* FILE_ENDINGS[] = {"-wal", "-shm", "-journal", ""};

Result<void> DeleteFiles(const fs::path& file) {
    std::error_code error;
    for (const char* ending : FILE_ENDINGS) fs::remove(file.string() + ending, error);
    if (fs::exists(file)) return Error{fmt::format("{} can't be deleted", file.filename().string())};
    return {};
}

Result<fs::path> MoveAside(const fs::path& file) {
    fs::path aside;
    for (int number = 1; aside.empty() || fs::exists(aside); ++number)
        aside = file.string() + fmt::format(".damaged{}", number);
    std::error_code error;
    for (const char* ending : FILE_ENDINGS)
        if (fs::exists(file.string() + ending))
            fs::rename(file.string() + ending, aside.string() + ending, error);
    if (fs::exists(file)) return Error{fmt::format("{} can't be moved", file.filename().string())};
    return aside;
}

Result<std::unique_ptr<Database>> OpenPrepared(const fs::path& file, const std::string& key,
                                               std::span<const RowType> tables) {
    std::error_code ignored;
    fs::create_directories(file.parent_path(), ignored);
    Result<std::unique_ptr<Database>> database = Database::Open(file, key);
    if (!database) return database;
    if (const Result<void> prepared = (*database)->Prepare(tables); !prepared) return prepared.GetError();
    return database;
}

Result<Database*> GetApp() {
    if (const Result<void> prepared = DBController::CheckThenPrepareAppDB(); !prepared)
        return prepared.GetError();
    return GetState().app.get();
}

}  // namespace

// --------------------------------------------------------------------------------------- the app's database

fs::path DBController::GetAppDBPath() { return GetFolder() / "appModel.db"; }

Result<void> DBController::CheckThenPrepareAppDB() {
    State& state = GetState();
    const fs::path path = GetAppDBPath();
    if (state.app && state.app->GetPath() == path) return {};
    state.app.reset();
    auto database = OpenPrepared(path, GetPassword(""), APP_TABLES);
    if (!database && Database::IsDamage(database.GetError())) {
        engine::LogError(database.GetError().message + "; the app starts with a new one");
        if (const auto moved = MoveAside(path); !moved) return moved.GetError();
        database = OpenPrepared(path, GetPassword(""), APP_TABLES);
    }
    if (!database) return database.GetError();
    state.app = std::move(*database);
    return {};
}

Result<std::optional<DBAppModel>> DBController::QueryDBAppModel() {
    const Result<Database*> app = GetApp();
    if (!app) return app.GetError();
    auto rows = (*app)->Query<DBAppModel>("LIMIT 1");
    if (!rows) return rows.GetError();
    return rows->empty() ? std::optional<DBAppModel>() : std::optional<DBAppModel>(std::move(rows->front()));
}

Result<void> DBController::SaveDBAppModel(const DBAppModel& row) {
    const Result<Database*> app = GetApp();
    return app ? (*app)->Save(ROW_TYPE<DBAppModel>, &row) : Result<void>(app.GetError());
}

Result<std::vector<DBMemberModel>> DBController::QueryMemberModels() {
    const Result<Database*> app = GetApp();
    return app ? (*app)->Query<DBMemberModel>() : Result<std::vector<DBMemberModel>>(app.GetError());
}

Result<void> DBController::SaveMemberModels(const std::vector<DBMemberModel>& rows) {
    if (rows.empty()) return {};
    const Result<Database*> app = GetApp();
    if (!app) return app.GetError();
    if (auto begun = (*app)->Begin(); !begun) return begun;
    for (const DBMemberModel& row : rows) {
        if (auto saved = (*app)->Save(ROW_TYPE<DBMemberModel>, &row); !saved) {
            (*app)->RollBack();
            return saved;
        }
    }
    return (*app)->Commit();
}

void DBController::CloseAppConnection() { GetState().app.reset(); }

// -------------------------------------------------------------------------------------- a player's database

fs::path DBController::GetUserDBPath(const std::string& userId) {
    return IsUserId(userId) ? GetFolder() / (userId + ".db") : fs::path();
}

bool DBController::IsUserDBExists(const std::string& userId) {
    const fs::path path = GetUserDBPath(userId);
    return !path.empty() && fs::exists(path);
}

Result<void> DBController::CheckThenPrepareUserDB(const std::string& userId) {
    State& state = GetState();
    const fs::path path = GetUserDBPath(userId);
    if (path.empty()) return Error{"a player's id that can't name a file"};
    if (state.user && state.user->GetPath() == path) return {};
    if (state.action.depth > 0 && state.action.hasBegun)
        return Error{"another player's action is being saved"};
    state.user.reset();
    auto database = OpenPrepared(path, GetPassword(userId), USER_TABLES);
    if (!database) return database.GetError();
    state.user = std::move(*database);
    return {};
}

Result<Database*> DBController::OpenUser(const std::string& userId) {
    if (const Result<void> prepared = CheckThenPrepareUserDB(userId); !prepared) return prepared.GetError();
    return GetState().user.get();
}

void DBController::DisposeUserConnection() { GetState().user.reset(); }

Result<void> DBController::DeleteUserDB(const std::string& userId) {
    if (!IsUserDBExists(userId)) return {};
    const fs::path path = GetUserDBPath(userId);
    if (GetState().user && GetState().user->GetPath() == path) DisposeUserConnection();
    return DeleteFiles(path);
}

Result<fs::path> DBController::MoveUserDBAside(const std::string& userId) {
    if (!IsUserDBExists(userId)) return Error{"the player has no file"};
    const fs::path path = GetUserDBPath(userId);
    if (GetState().user && GetState().user->GetPath() == path) DisposeUserConnection();
    return MoveAside(path);
}

Result<void> DBController::Write(const std::string& userId, const Change& change) {
    if (!AppState::IsValidByLoginFlow) return {};
    SaveScope scope(userId);
    Action& action = GetState().action;
    if (action.failure) return *action.failure;
    const Result<Database*> database = OpenUser(userId);
    Result<void> written = database ? Result<void>() : database.GetError();
    if (written && !action.hasBegun) {
        written = (*database)->Begin();
        action.hasBegun = written.IsOk();
    }
    if (written) written = change(**database);
    if (!written) action.failure = written.GetError();
    return written ? scope.Finish() : written;
}

Result<void> DBController::Remove(const std::string& userId, const Change& change) {
    if (AppState::IsValidByLoginFlow) return Write(userId, change);
    GetState().skippedDeletes[userId].push_back(change);
    return {};
}

Result<void> DBController::RunSkippedDeletes(const std::string& userId) {
    const auto skipped = GetState().skippedDeletes.find(userId);
    if (skipped == GetState().skippedDeletes.end() || !AppState::IsValidByLoginFlow) return {};
    const Result<void> deleted = Write(userId, [&](Database& database) {
        for (const Change& change : skipped->second)
            if (Result<void> done = change(database); !done) return done;
        return Result<void>();
    });
    if (deleted) GetState().skippedDeletes.erase(skipped);
    return deleted;
}

void DBController::ForgetSkippedDeletes(const std::string& userId) {
    GetState().skippedDeletes.erase(userId);
}

bool DBController::NeedsFullSave(const std::string& userId) {
    return GetState().needsFullSave.contains(userId);
}
void DBController::FullSaveDone(const std::string& userId) { GetState().needsFullSave.erase(userId); }

// ------------------------------------------------------------------------------------------------- the scope

SaveScope::SaveScope(std::string userId) {
    Action& action = GetState().action;
    if (action.depth++ == 0) action.userId = std::move(userId);
}

SaveScope::~SaveScope() {
    if (const Result<void> finished = Finish(); !finished) engine::LogError(finished.GetError().message);
}

Result<void> SaveScope::Finish() {
    if (m_isFinished) return {};
    m_isFinished = true;
    State& state = GetState();
    if (--state.action.depth > 0) return {};
    const Action action = std::exchange(state.action, {});
    Result<void> written = action.failure ? Result<void>(*action.failure) : Result<void>();
    if (action.hasBegun && state.user) {
        if (written)
            written = state.user->Commit();
        else
            state.user->RollBack();
    }
    if (!written) state.needsFullSave.insert(action.userId);
    return written;
}

}  // namespace game
