#pragma once
#include <filesystem>
#include <functional>
#include <optional>
#include <string>
#include <vector>

#include "engine/base/result.h"
#include "storage/database.h"
#include "storage/rows/app_rows.h"

namespace game {

// The one way to the local databases: one for the app, and one for each player, of which one is open at a
// time. Every call is done when it returns. A player's data is only changed while the login flow is valid;
// changes at other times are skipped, and deletions are made up for by the next full save.
class DBController {
  public:
    template <class T>
    using Result = engine::Result<T>;

    // --- the app's database
    static std::filesystem::path GetAppDBPath();
    // Opens it. A damaged file is moved aside and a new one begun: the app must start.
    static Result<void> CheckThenPrepareAppDB();
    static Result<std::optional<DBAppModel>> QueryDBAppModel();
    static Result<void> SaveDBAppModel(const DBAppModel& row);
    static Result<std::vector<DBMemberModel>> QueryMemberModels();
    static Result<void> SaveMemberModels(const std::vector<DBMemberModel>& rows);  // never deletes any
    static void CloseAppConnection();

    // --- a player's database
    // Empty for an id that can't be a file's name: letters, digits, "-" and "_" only.
    static std::filesystem::path GetUserDBPath(const std::string& userId);
    static bool IsUserDBExists(const std::string& userId);
    static Result<void> CheckThenPrepareUserDB(const std::string& userId);
    static void DisposeUserConnection();
    static Result<void> DeleteUserDB(const std::string& userId);
    // Puts the player's file where nobody opens it, so that a new one can begin. Returns its new place.
    static Result<std::filesystem::path> MoveUserDBAside(const std::string& userId);

    template <class Row>
    static Result<std::vector<Row>> Query(const std::string& userId, const std::string& ending) {
        const Result<Database*> database = OpenUser(userId);
        if (!database) return database.GetError();
        return (*database)->Query<Row>(ending);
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
        const Result<Database*> database = OpenUser(userId);
        return database ? (*database)->Count(ROW_TYPE<Row>) : Result<int>(database.GetError());
    }

    template <class Row>
    static Result<void> UpdateOrInsert(const std::string& userId, const Row& row) {
        return Write(userId, [&](Database& database) { return database.Save(ROW_TYPE<Row>, &row); });
    }
    template <class Row>
    static Result<void> UpdateOrInsertAll(const std::string& userId, const std::vector<Row>& rows) {
        return Write(userId, [&](Database& database) {
            for (const Row& row : rows)
                if (auto saved = database.Save(ROW_TYPE<Row>, &row); !saved) return saved;
            return Result<void>();
        });
    }
    template <class Row>
    static Result<void> Delete(const std::string& userId, const Row& row) {
        return Remove(userId, [row](Database& database) { return database.Delete(ROW_TYPE<Row>, &row); });
    }
    template <class Row>
    static Result<void> DeleteAll(const std::string& userId, const std::vector<Row>& rows) {
        return Remove(userId, [rows](Database& database) {
            for (const Row& row : rows)
                if (auto deleted = database.Delete(ROW_TYPE<Row>, &row); !deleted) return deleted;
            return Result<void>();
        });
    }
    template <class Row>
    static Result<void> DeleteAll(const std::string& userId) {
        return Remove(userId, [](Database& database) -> Result<void> {
            const Result<int> deleted = database.DeleteAll(ROW_TYPE<Row>);
            if (!deleted) return deleted.GetError();
            return {};
        });
    }

    // --- for whoever saves a player's whole state
    // Deletions that were skipped while the login flow wasn't valid. They come first in the next full save:
    // their keys may be in use again.
    static Result<void> RunSkippedDeletes(const std::string& userId);
    static void ForgetSkippedDeletes(const std::string& userId);
    // An action couldn't be written, so the file is behind what the player has: save everything.
    static bool NeedsFullSave(const std::string& userId);
    static void FullSaveDone(const std::string& userId);

  private:
    friend class SaveScope;
    using Change = std::function<Result<void>(Database&)>;

    static Result<Database*> OpenUser(const std::string& userId);
    static Result<void> Write(const std::string& userId, const Change& change);
    static Result<void> Remove(const std::string& userId, const Change& change);
};

// Groups every save inside of it: an action of the player is written whole or not at all, whatever happens to
// the phone in between. A scope inside of another belongs to it. It must end in the frame in which it began.
//
//   const SaveScope scope(userId);
//   EarnCurrency(...);
//   RemoveGear(...);
class SaveScope {
  public:
    explicit SaveScope(std::string userId);
    SaveScope(const SaveScope&) = delete;
    ~SaveScope();

    // Writes now instead of at the end, to know whether it worked.
    engine::Result<void> Finish();

  private:
    bool m_isFinished = false;
};

}  // namespace game
