/*
 * Stores rows of described types in an encrypted SQLite file. A RowType names the table and its
 * columns, the first of which is the key; the SQL is built from it, and values move between a
 * row's memory and the statements by column kind. A file is opened with its key, then its tables
 * are prepared, and only then can rows be saved, read or deleted. Failures come back as errors
 * with SQLite's code, which tells a damaged file from passing trouble. Saving and deleting open no
 * transaction of their own; callers group them with Begin and Commit.
 */
#include "storage/database.h"

#define SQLITE_HAS_CODEC  // declares the functions of the encryption
#include <sqlcipher/sqlite3.h>

#include "app/settings.h"

namespace game {
namespace {

using engine::Error;
using engine::Result;

// FULLMUTEX makes SQLite serialize the calls on a connection, so threads may share it.
constexpr int OPEN_FLAGS = SQLITE_OPEN_READWRITE | SQLITE_OPEN_CREATE | SQLITE_OPEN_FULLMUTEX;
// How long SQLite keeps trying for a lock that another connection holds before it reports
// SQLITE_BUSY.
constexpr int BUSY_MILLISECONDS = 2000;

// SQLite takes only an affinity from these names: "varchar" means text because it contains "char",
// "bigint" an integer because it contains "int".
const char* SqlTypeOf(ColumnKind kind) {
    switch (kind) {
        case ColumnKind::Real:
            return "float";
        case ColumnKind::Text:
            return "varchar";
        case ColumnKind::Blob:
            return "blob";
        case ColumnKind::Int64:
            return "bigint";
        default:
            return "integer";
    }
}

std::string Declare(const RowColumn& column) {
    return fmt::format("\"{}\" {}", column.name, SqlTypeOf(column.kind));
}

// The pattern gets each column's name and the number under which its value is bound.
std::string List(std::span<const RowColumn> columns, const char* pattern, size_t first = 0) {
    std::string list;
    // The number is the column's place in the whole type, even when the list starts later. For
    // columns id, name, level and first = 1, the update's pattern gives "name" = ?2, "level" = ?3,
    // which leaves ?1 to the key.
    for (size_t i = first; i < columns.size(); ++i)
        list += (i > first ? ", " : "") + fmt::format(fmt::runtime(pattern), columns[i].name, i + 1);
    return list;
}

// An empty text or blob is stored as no value, except in a key.
void Bind(sqlite3_stmt* statement, int place, const RowColumn& column, const void* row) {
    // The key column is declared not null, so an empty text key has to be stored as a text.
    const bool isKey = place == 1;
    switch (column.kind) {
        case ColumnKind::Int32:
            sqlite3_bind_int64(statement, place, column.In<int32_t>(row));
            return;
        case ColumnKind::UInt32:
            // Widened to 64 bits, so that 4000000000 stays positive in the file.
            sqlite3_bind_int64(statement, place, column.In<uint32_t>(row));
            return;
        case ColumnKind::Int64:
            sqlite3_bind_int64(statement, place, column.In<int64_t>(row));
            return;
        case ColumnKind::Bool:
            sqlite3_bind_int64(statement, place, column.In<bool>(row));
            return;
        case ColumnKind::Real:
            sqlite3_bind_double(statement, place, column.In<double>(row));
            return;
        case ColumnKind::Text: {
            const auto& text = column.In<std::string>(row);
            if (text.empty() && !isKey)
                sqlite3_bind_null(statement, place);
            else
                sqlite3_bind_text(statement, place, text.data(), int(text.size()), SQLITE_STATIC);
            return;
        }
        case ColumnKind::Blob: {
            const auto& bytes = column.In<Blob>(row).bytes;
            if (bytes.empty())
                sqlite3_bind_null(statement, place);
            else
                sqlite3_bind_blob(statement, place, bytes.data(), int(bytes.size()), SQLITE_STATIC);
            return;
        }
    }
}

// Where a file has no value, the row gets an empty one. Its initial values are those of a new player: an
// older file that has just gained the mark of a migration still needs that migration.
void ReadColumn(sqlite3_value* value, const RowColumn& column, void* row) {
    switch (column.kind) {
        case ColumnKind::Int32:
            column.In<int32_t>(row) = int32_t(sqlite3_value_int64(value));
            return;
        case ColumnKind::UInt32:
            column.In<uint32_t>(row) = uint32_t(sqlite3_value_int64(value));
            return;
        case ColumnKind::Int64:
            column.In<int64_t>(row) = sqlite3_value_int64(value);
            return;
        case ColumnKind::Bool:
            column.In<bool>(row) = sqlite3_value_int64(value) != 0;
            return;
        case ColumnKind::Real:
            column.In<double>(row) = sqlite3_value_double(value);
            return;
        case ColumnKind::Text: {
            // The text is asked for before its length, because asking may convert the value and so
            // change the number of bytes. For no value the pointer is null and the length 0.
            const auto* text = reinterpret_cast<const char*>(sqlite3_value_text(value));
            column.In<std::string>(row).assign(text ? text : "", size_t(sqlite3_value_bytes(value)));
            return;
        }
        case ColumnKind::Blob: {
            // Null for no value, with a length of 0, which makes an empty range.
            const auto* bytes = static_cast<const uint8_t*>(sqlite3_value_blob(value));
            column.In<Blob>(row).bytes.assign(bytes, bytes + sqlite3_value_bytes(value));
            return;
        }
    }
}

}  // namespace

Result<std::unique_ptr<Database>> Database::Open(const std::filesystem::path& file, const std::string& key) {
    // Without a key the file would be written for all to read, and one with a key would look damaged.
    if (key.empty()) return Error{fmt::format("database {}: there is no key", file.filename().string())};
    // A change is on the disk when it is written, and costs one flush instead of several.
    constexpr const char* JOURNAL = "PRAGMA journal_mode = WAL; PRAGMA synchronous = FULL";
    auto database = Connect(file, key);
    if (!database) return database;
    // Only an I/O error leads to a second attempt. After any other failure here the database is
    // returned all the same.
    const Result<void> journal = (*database)->Run(JOURNAL);
    if (!journal && journal.GetError().code == SQLITE_IOERR) {
        // A full disk has no room for the index that processes share. With the file to ourselves we need
        // none, and the player still reads what he has.
        database = Connect(file, key);
        if (database) (void)(*database)->Run(std::string("PRAGMA locking_mode = EXCLUSIVE; ") + JOURNAL);
    }
    return database;
}

Result<std::unique_ptr<Database>> Database::Connect(const std::filesystem::path& file,
                                                    const std::string& key) {
    sqlite3* handle = nullptr;
    const int code = sqlite3_open_v2(file.c_str(), &handle, OPEN_FLAGS, nullptr);
    // SQLite usually gives a handle even when opening fails, and it must be closed. Owned from
    // here on, it is closed on each return, and GetError can still ask it for the message.
    std::unique_ptr<Database> database(new Database(file, handle));
    if (code != SQLITE_OK) return database->GetError("it can't be opened");
    sqlite3_busy_timeout(handle, BUSY_MILLISECONDS);
    // Must come before anything touches the file. It doesn't test the key: a wrong one shows only
    // when the file is first read.
    sqlite3_key(handle, key.data(), int(key.size()));
    // Making a key slow to guess makes each opening slow too. Tests, which open files all the time, turn that
    // down.
    if (const std::string rounds = Settings::Get("storage.keyRounds"); !rounds.empty())
        (void)database->Run("PRAGMA kdf_iter = " + std::to_string(std::atoi(rounds.c_str())));
    return database;
}

Database::~Database() {
    m_statements.clear();  // an open statement would keep the file open
    sqlite3_close(m_handle);
}

void Database::Finalize::operator()(sqlite3_stmt* statement) const { sqlite3_finalize(statement); }

// SQLite describes its latest call on this connection, so this must be asked before another call
// is made. Extended codes aren't switched on, so the code can be compared with plain ones such as
// SQLITE_IOERR.
Error Database::GetError(const std::string& what) const {
    return {fmt::format("database {}: {} ({})", m_path.filename().string(), what, sqlite3_errmsg(m_handle)),
            sqlite3_errcode(m_handle)};
}

// A damaged file shows in many ways: a table that isn't declared well any more is an ordinary error, for
// example. What has nothing to do with the file's content is known.
bool Database::IsDamage(const Error& error) {
    // Whatever isn't listed counts as damage, such as SQLITE_CORRUPT, SQLITE_NOTADB and the
    // general SQLITE_ERROR. A code added here stops being taken for a damaged file.
    static constexpr int NOT_THE_CONTENT[] = {
        SQLITE_OK,       SQLITE_PERM,     SQLITE_ABORT,  SQLITE_BUSY,      SQLITE_LOCKED,
        SQLITE_NOMEM,    SQLITE_READONLY, SQLITE_IOERR,  SQLITE_INTERRUPT, SQLITE_FULL,
        SQLITE_CANTOPEN, SQLITE_PROTOCOL, SQLITE_MISUSE, SQLITE_NOLFS,     SQLITE_AUTH};
    return std::ranges::find(NOT_THE_CONTENT, error.code) == std::end(NOT_THE_CONTENT);
}

Result<void> Database::Run(const std::string& sql) {
    if (sqlite3_exec(m_handle, sql.c_str(), nullptr, nullptr, nullptr) != SQLITE_OK)
        return GetError(sql.substr(0, sql.find(' ')) + " failed");
    return {};
}

Result<Database::Statement> Database::MakeStatement(const std::string& sql) {
    sqlite3_stmt* statement = nullptr;
    if (sqlite3_prepare_v2(m_handle, sql.c_str(), int(sql.size()), &statement, nullptr) != SQLITE_OK)
        return GetError("a statement is refused");
    return Statement(statement);
}

// What takeRow gets from the statement is valid only until the next step, so it has to copy what
// it keeps.
Result<void> Database::Read(const std::string& sql, const std::function<void(sqlite3_stmt*)>& takeRow) {
    const auto statement = MakeStatement(sql);
    if (!statement) return statement.GetError();
    int code;
    while ((code = sqlite3_step(statement->get())) == SQLITE_ROW) takeRow(statement->get());
    // The loop also ends on an error. Rows taken before it stay with the caller, who must look at
    // the result before using them.
    if (code != SQLITE_DONE) return GetError("it can't be read");
    return {};
}

// -------------------------------------------------------------------------------------------------- tables

Result<std::vector<std::string>> Database::GetStoredColumns(const RowType& type) {
    std::vector<std::string> names;
    const auto read = Read(fmt::format("PRAGMA table_info(\"{}\")", type.table), [&](sqlite3_stmt* column) {
        names.emplace_back(reinterpret_cast<const char*>(sqlite3_column_text(column, 1)));
    });
    if (!read) return read.GetError();
    return names;
}

Result<void> Database::PrepareTable(const RowType& type) {
    const auto stored = GetStoredColumns(type);
    if (!stored) return stored.GetError();
    if (stored->empty()) {
        // "not null" is needed because SQLite otherwise lets a key that isn't an integer be null.
        std::string columns = Declare(type.columns.front()) + " primary key not null";
        for (const RowColumn& column : type.columns.subspan(1)) columns += ", " + Declare(column);
        return Run(fmt::format("CREATE TABLE \"{}\" ({})", type.table, columns));
    }
    for (const RowColumn& column : type.columns) {
        if (std::find(stored->begin(), stored->end(), column.name) != stored->end()) continue;
        // Rows already stored have no value in the new column, and ReadColumn turns that into an
        // empty one. Columns that the file has beyond the type are left alone.
        auto added = Run(fmt::format("ALTER TABLE \"{}\" ADD COLUMN {}", type.table, Declare(column)));
        if (!added) return added;
    }
    return {};
}

Result<void> Database::Prepare(std::span<const RowType> types) {
    // One transaction for all types: either every table fits afterwards or the file is as before.
    // SQLite doesn't nest transactions, so none may be open when this is called.
    if (auto begun = Begin(); !begun) return begun;
    for (const RowType& type : types) {
        if (auto prepared = PrepareTable(type); !prepared) {
            RollBack();
            return prepared;
        }
    }
    return Commit();
}

Result<void> Database::Check() {
    std::string answer;
    // The check stops at the first problem. A sound file answers with the single row "ok".
    auto read = Read("PRAGMA quick_check(1)", [&](sqlite3_stmt* row) {
        answer = reinterpret_cast<const char*>(sqlite3_column_text(row, 0));
    });
    // Given SQLITE_CORRUPT, so that IsDamage recognizes it. If the check itself couldn't run, its
    // own error is returned below.
    if (read && answer != "ok")
        return Error{fmt::format("database {}: {}", m_path.filename().string(), answer), SQLITE_CORRUPT};
    return read;
}

Result<const Database::Statements*> Database::GetStatements(const RowType& type) {
    // Known by table name alone, so two types with the same table would share the statements of
    // the first.
    const auto known = m_statements.find(type.table);
    if (known != m_statements.end()) return &known->second;

    const std::string table = fmt::format("\"{}\"", type.table);
    // The key is ?1 in all three statements, which fits Bind, where the first column has place 1.
    const std::string isKey = fmt::format("\"{}\" = ?1", type.columns.front().name);
    // An update and, if there was nothing to update, an insertion are much faster than a replacement where
    // the key is a text. The row keeps its place, and what a newer version has stored beside it stays.
    auto update = MakeStatement(
        fmt::format("UPDATE {} SET {} WHERE {}", table, List(type.columns, "\"{0}\" = ?{1}", 1), isKey));
    auto insert = MakeStatement(fmt::format("INSERT INTO {} ({}) VALUES ({})", table,
                                            List(type.columns, "\"{0}\""), List(type.columns, "?{1}")));
    auto remove = MakeStatement(fmt::format("DELETE FROM {} WHERE {}", table, isKey));
    // Checked before anything is stored, so a refusal leaves no half-filled entry, and the
    // statements that did succeed are finalized on return.
    for (const auto* statement : {&update, &insert, &remove})
        if (!*statement) return statement->GetError();
    return &(m_statements[type.table] = {*std::move(update), *std::move(insert), *std::move(remove)});
}

// ---------------------------------------------------------------------------------------------------- rows

// Tells how many rows have changed.
Result<int> Database::Write(sqlite3_stmt* statement, const RowType& type, std::span<const RowColumn> columns,
                            const void* row) {
    for (size_t i = 0; i < columns.size(); ++i) Bind(statement, int(i) + 1, columns[i], row);
    // The count or the error is fetched before the reset, while it still belongs to this step.
    const bool isDone = sqlite3_step(statement) == SQLITE_DONE;
    const Result<int> changed = isDone ? Result<int>(sqlite3_changes(m_handle))
                                       : GetError(fmt::format("{} can't be written", type.table));
    // Without the reset the statement couldn't be bound again. The old bindings still point into
    // the row afterwards, but each run binds all its places anew.
    sqlite3_reset(statement);
    return changed;
}

// Rows lie one after another in memory, size bytes apart: with a size of 48 the third begins at
// byte 96. If one fails, those before it stay written unless the caller has begun a transaction
// and rolls it back.
Result<int> Database::Save(const RowType& type, const void* rows, size_t count, size_t size) {
    const auto statements = GetStatements(type);
    if (!statements) return statements.GetError();
    for (size_t i = 0; i < count; ++i) {
        const void* row = static_cast<const char*>(rows) + i * size;
        Result<int> changed = Write((*statements)->update.get(), type, type.columns, row);
        // SQLite counts a matched row as changed even if its values were the same, so 0 means that
        // the key isn't there yet.
        if (changed && *changed == 0) changed = Write((*statements)->insert.get(), type, type.columns, row);
        if (!changed) return changed;
    }
    return int(count);
}

Result<int> Database::Delete(const RowType& type, const void* rows, size_t count, size_t size) {
    const auto statements = GetStatements(type);
    if (!statements) return statements.GetError();
    int deleted = 0;
    for (size_t i = 0; i < count; ++i) {
        const void* row = static_cast<const char*>(rows) + i * size;
        // The statement has only the key as a parameter, so only the first column is bound. A row
        // that isn't stored adds 0 and is no error.
        const auto changed = Write((*statements)->remove.get(), type, type.columns.first(1), row);
        if (!changed) return changed;
        deleted += *changed;
    }
    return deleted;
}

Result<int> Database::DeleteAll(const RowType& type) {
    if (auto deleted = Run(fmt::format("DELETE FROM \"{}\"", type.table)); !deleted)
        return deleted.GetError();
    // Still tells of the DELETE above, as nothing else has run on this connection in between.
    return sqlite3_changes(m_handle);
}

Result<int> Database::Count(const RowType& type) {
    int count = 0;
    const auto read = Read(fmt::format("SELECT count(*) FROM \"{}\"", type.table),
                           [&](sqlite3_stmt* row) { count = sqlite3_column_int(row, 0); });
    if (!read) return read.GetError();
    return count;
}

// The clause is put behind the table name as it stands, such as a WHERE or ORDER BY, and may be
// empty.
Result<void> Database::Read(const RowType& type, const std::string& clause,
                            const std::function<void*()>& addRow) {
    return Read(fmt::format("SELECT {} FROM \"{}\" {}", List(type.columns, "\"{0}\""), type.table, clause),
                [&](sqlite3_stmt* stored) {
                    // Asked for anew for each stored row and used only until the next, so addRow
                    // may append to a vector that moves its elements.
                    void* row = addRow();
                    for (size_t i = 0; i < type.columns.size(); ++i)
                        ReadColumn(sqlite3_column_value(stored, int(i)), type.columns[i], row);
                });
}

// Takes the write lock at once, so waiting for another writer happens here and not in the middle
// of the changes.
Result<void> Database::Begin() { return Run("BEGIN IMMEDIATE"); }

Result<void> Database::Commit() {
    auto committed = Run("COMMIT");
    // A COMMIT that fails, for instance because the file is busy, can leave the transaction open,
    // and the next Begin would then be refused.
    if (!committed) RollBack();
    return committed;
}

void Database::RollBack() {
    // After some errors, such as a full disk, SQLite may already have rolled back by itself, and a
    // ROLLBACK without a transaction is an error.
    if (IsWriting()) (void)Run("ROLLBACK");
}

// Autocommit is off exactly while a transaction is open.
bool Database::IsWriting() const { return !sqlite3_get_autocommit(m_handle); }

}  // namespace game
