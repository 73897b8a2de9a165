#pragma once
#include <filesystem>
#include <memory>
#include <optional>
#include <string>
#include <vector>

#include "engine/base/result.h"
#include "storage/database.h"
#include "storage/rows/app_rows.h"
#include "storage/save_scope.h"

namespace game {

// The one way to the local databases: one for the app, and one for each player, of which one is open at a
// time. Every call is done when it returns. A player's file is only changed while the login flow is valid;
// deletions at other times are made up for by the next full save (see save_scope.h).
class DBController {
  public:
    template <class T>
    using Result = engine::Result<T>;

    // --- the app's database
    static std::filesystem::path GetAppDBPath();
    // Opens it. A damaged file is moved aside and a new one begun: the app must start.
    static Result<void> CheckThenPrepareAppDB();
    static Result<std::optional<DBAppModel>> QueryDBAppModel();
    // With these members, all together or not at all; other members stay as they are.
    static Result<void> SaveDBAppModel(const DBAppModel& row, const std::vector<DBMemberModel>& members = {});
    static Result<std::vector<DBMemberModel>> QueryMemberModels();
    static void CloseAppConnection();
    static Result<void> DeleteAppDB();
    // A connection of the caller's own, beside the one that everybody shares.
    static Result<std::unique_ptr<Database>> Temp_PrepareAppDB();

    // --- a player's database
    // Empty for an id that can't name a file: letters, digits, "-" and "_" only, and not the app's own file.
    static std::filesystem::path GetUserDBPath(const std::string& userId);
    static bool IsUserDBExists(const std::string& userId);
    // Makes it the open one, with all its tables.
    static Result<void> CheckThenPrepareUserDB(const std::string& userId);
    static void DisposeUserConnection();
    static Result<void> DeleteUserDB(const std::string& userId);
    // Puts a damaged file aside as "….db_backup", over an older one, so that a new one can begin.
    static Result<void> MoveUserDBAside(const std::string& userId);
    static Result<Database*> GetUserDB(const std::string& userId);
    // A connection of the caller's own, beside the open one. Callable from any thread.
    static Result<std::unique_ptr<Database>> ConnectUserDB(const std::string& userId);

    // --- a player's rows. Reading
    template <class Row>
    static Result<std::vector<Row>> Query(const std::string& userId, const std::string& clause) {
        const Result<Database*> database = GetUserDB(userId);
        if (!database) return database.GetError();
        return (*database)->Query<Row>(clause);
    }
    template <class Row>
    static Result<std::vector<Row>> QueryAll(const std::string& userId) {
        return Query<Row>(userId, "");
    }
    template <class Row>
    static Result<std::optional<Row>> QueryFirst(const std::string& userId) {
        Result<std::vector<Row>> rows = Query<Row>(userId, "LIMIT 1");
        if (!rows) return rows.GetError();
        return rows->empty() ? std::optional<Row>() : std::optional<Row>(std::move(rows->front()));
    }
    template <class Row>
    static Result<int> Count(const std::string& userId) {
        const Result<Database*> database = GetUserDB(userId);
        return database ? (*database)->Count(ROW_TYPE<Row>) : Result<int>(database.GetError());
    }

    // Writing, which tells how many rows it concerned: none while the login flow isn't valid.
    template <class Row>
    static Result<int> UpdateOrInsert(const std::string& userId, const Row& row) {
        return SaveScope::Save(userId, [&](Database& database) { return database.Save<Row>({&row, 1}); });
    }
    template <class Row>
    static Result<int> UpdateOrInsertAll(const std::string& userId, const std::vector<Row>& rows) {
        if (rows.empty()) return 0;
        return SaveScope::Save(userId, [&](Database& database) { return database.Save<Row>(rows); });
    }
    // Only the keys of the rows matter.
    template <class Row>
    static Result<int> Delete(const std::string& userId, const Row& row) {
        return DeleteAll<Row>(userId, {row});
    }
    template <class Row>
    static Result<int> DeleteAll(const std::string& userId, const std::vector<Row>& rows) {
        if (rows.empty()) return 0;
        return SaveScope::Delete(userId, [rows](Database& database) { return database.Delete<Row>(rows); });
    }
    template <class Row>
    static Result<int> DeleteAll(const std::string& userId) {
        return SaveScope::Delete(userId,
                                 [](Database& database) { return database.DeleteAll(ROW_TYPE<Row>); });
    }
};

}  // namespace game
