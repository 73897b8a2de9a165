#include "storage/database.h"

#define SQLITE_HAS_CODEC
#include <sqlcipher/sqlite3.h>

#include "app/settings.h"

namespace game {
namespace {

constexpr int OPEN_FLAGS = SQLITE_OPEN_READWRITE | SQLITE_OPEN_CREATE | SQLITE_OPEN_FULLMUTEX;
constexpr int BUSY_MILLISECONDS = 2000;

std::string Quote(const char* name) { return fmt::format("\"{}\"", name); }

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

std::string Declare(const RowColumn& column, bool isKey) {
    return Quote(column.name) + " " + SqlTypeOf(column.kind) + (isKey ? " primary key not null" : "");
}

template <class Value>
Value& At(void* row, const RowColumn& column) {
    return *reinterpret_cast<Value*>(static_cast<char*>(row) + column.offset);
}
template <class Value>
const Value& At(const void* row, const RowColumn& column) {
    return *reinterpret_cast<const Value*>(static_cast<const char*>(row) + column.offset);
}

// An empty text is stored as no value, as it always was; a key is always a value.
void Bind(sqlite3_stmt* statement, int place, const RowColumn& column, const void* row, bool isKey) {
    switch (column.kind) {
        case ColumnKind::Int32:
            sqlite3_bind_int64(statement, place, At<int32_t>(row, column));
            return;
        case ColumnKind::UInt32:
            sqlite3_bind_int64(statement, place, At<uint32_t>(row, column));
            return;
        case ColumnKind::Int64:
            sqlite3_bind_int64(statement, place, At<int64_t>(row, column));
            return;
        case ColumnKind::Bool:
            sqlite3_bind_int64(statement, place, At<bool>(row, column));
            return;
        case ColumnKind::Real:
            sqlite3_bind_double(statement, place, At<double>(row, column));
            return;
        case ColumnKind::Text: {
            const auto& text = At<std::string>(row, column);
            if (text.empty() && !isKey)
                sqlite3_bind_null(statement, place);
            else
                sqlite3_bind_text(statement, place, text.data(), int(text.size()), SQLITE_STATIC);
            return;
        }
        case ColumnKind::Blob: {
            const auto& bytes = At<Blob>(row, column).bytes;
            if (bytes.empty())
                sqlite3_bind_null(statement, place);
            else
                sqlite3_bind_blob(statement, place, bytes.data(), int(bytes.size()), SQLITE_STATIC);
            return;
        }
    }
}

// What a file lacks keeps the row's initial value.
void ReadColumn(sqlite3_stmt* statement, int place, const RowColumn& column, void* row) {
    if (sqlite3_column_type(statement, place) == SQLITE_NULL) return;
    switch (column.kind) {
        case ColumnKind::Int32:
            At<int32_t>(row, column) = int32_t(sqlite3_column_int64(statement, place));
            return;
        case ColumnKind::UInt32:
            At<uint32_t>(row, column) = uint32_t(sqlite3_column_int64(statement, place));
            return;
        case ColumnKind::Int64:
            At<int64_t>(row, column) = sqlite3_column_int64(statement, place);
            return;
        case ColumnKind::Bool:
            At<bool>(row, column) = sqlite3_column_int64(statement, place) != 0;
            return;
        case ColumnKind::Real:
            At<double>(row, column) = sqlite3_column_double(statement, place);
            return;
        case ColumnKind::Text: {
            const auto* text = reinterpret_cast<const char*>(sqlite3_column_text(statement, place));
            At<std::string>(row, column)
                .assign(text ? text : "", size_t(sqlite3_column_bytes(statement, place)));
            return;
        }
        case ColumnKind::Blob: {
            const auto* bytes = static_cast<const uint8_t*>(sqlite3_column_blob(statement, place));
            At<Blob>(row, column).bytes.assign(bytes, bytes + sqlite3_column_bytes(statement, place));
            return;
        }
    }
}

std::string ListColumns(const RowType& type) {
    std::string list;
    for (const RowColumn& column : type.columns) list += (list.empty() ? "" : ", ") + Quote(column.name);
    return list;
}

}  // namespace

engine::Result<std::unique_ptr<Database>> Database::Open(const std::filesystem::path& file,
                                                         const std::string& key) {
    sqlite3* handle = nullptr;
    const int code = sqlite3_open_v2(file.c_str(), &handle, OPEN_FLAGS, nullptr);
    std::unique_ptr<Database> database(new Database(file, handle));
    if (code != SQLITE_OK) return database->GetError("it can't be opened");
    sqlite3_busy_timeout(handle, BUSY_MILLISECONDS);
    sqlite3_key(handle, key.data(), int(key.size()));
    // Making a key slow to guess makes each opening slow too. Tests, which open files all the time, turn that
    // down.
    if (const std::string rounds = Settings::Get("storage.keyRounds"); !rounds.empty())
        (void)database->Run("PRAGMA kdf_iter = " + std::to_string(std::atoi(rounds.c_str())));
    // A change is on the disk when it is written, and costs one flush instead of several.
    (void)database->Run("PRAGMA journal_mode = WAL");
    (void)database->Run("PRAGMA synchronous = FULL");
    return database;
}

Database::~Database() {
    for (const auto& [table, statements] : m_statements)
        for (sqlite3_stmt* statement : {statements.save, statements.update, statements.remove})
            sqlite3_finalize(statement);
    sqlite3_close(m_handle);
}

engine::Error Database::GetError(const std::string& what) const {
    return {fmt::format("database {}: {} ({})", m_path.filename().string(), what, sqlite3_errmsg(m_handle)),
            sqlite3_errcode(m_handle) & 0xff};
}

bool Database::IsDamage(const engine::Error& error) {
    return error.code == SQLITE_CORRUPT || error.code == SQLITE_NOTADB;
}

engine::Result<void> Database::Run(const std::string& sql) {
    if (sqlite3_exec(m_handle, sql.c_str(), nullptr, nullptr, nullptr) != SQLITE_OK)
        return GetError(sql.substr(0, sql.find(' ')) + " failed");
    return {};
}

engine::Result<sqlite3_stmt*> Database::MakeStatement(const std::string& sql) {
    sqlite3_stmt* statement = nullptr;
    if (sqlite3_prepare_v2(m_handle, sql.c_str(), int(sql.size()), &statement, nullptr) != SQLITE_OK)
        return GetError("a statement is refused");
    return statement;
}

// -------------------------------------------------------------------------------------------------- tables

engine::Result<std::vector<std::string>> Database::GetStoredColumns(const RowType& type) {
    const auto statement = MakeStatement(fmt::format("PRAGMA table_info({})", Quote(type.table)));
    if (!statement) return statement.GetError();
    std::vector<std::string> names;
    while (sqlite3_step(*statement) == SQLITE_ROW)
        names.emplace_back(reinterpret_cast<const char*>(sqlite3_column_text(*statement, 1)));
    if (sqlite3_finalize(*statement) != SQLITE_OK) return GetError("its tables can't be read");
    return names;
}

engine::Result<void> Database::Prepare(const RowType& type) {
    const auto stored = GetStoredColumns(type);
    if (!stored) return stored.GetError();
    if (stored->empty()) {
        std::string columns;
        for (const RowColumn& column : type.columns)
            columns += (columns.empty() ? "" : ", ") + Declare(column, columns.empty());
        return Run(fmt::format("CREATE TABLE {} ({})", Quote(type.table), columns));
    }
    for (const RowColumn& column : type.columns) {
        if (std::find(stored->begin(), stored->end(), column.name) != stored->end()) continue;
        if (auto added =
                Run(fmt::format("ALTER TABLE {} ADD COLUMN {}", Quote(type.table), Declare(column, false)));
            !added)
            return added;
    }
    return {};
}

engine::Result<void> Database::Prepare(std::span<const RowType> types) {
    if (auto begun = Begin(); !begun) return begun;
    for (const RowType& type : types) {
        if (auto prepared = Prepare(type); !prepared) {
            RollBack();
            return prepared;
        }
    }
    return Commit();
}

engine::Result<Database::Statements*> Database::GetStatements(const RowType& type) {
    const auto [known, isNew] = m_statements.try_emplace(type.table);
    Statements& statements = known->second;
    if (!isNew && statements.save && statements.remove) return &statements;

    const auto stored = GetStoredColumns(type);
    if (!stored) return stored.GetError();
    std::string marks = "?", assignments;
    for (size_t i = 1; i < type.columns.size(); ++i) marks += ", ?";
    for (size_t i = 0; i < type.columns.size(); ++i)
        assignments += fmt::format("{}{} = ?{}", i ? ", " : "", Quote(type.columns[i].name), i + 1);
    const std::string table = Quote(type.table), key = Quote(type.columns.front().name);

    const auto save = MakeStatement(
        fmt::format("INSERT OR REPLACE INTO {} ({}) VALUES ({})", table, ListColumns(type), marks));
    if (!save) return save.GetError();
    statements.save = *save;
    const auto remove = MakeStatement(fmt::format("DELETE FROM {} WHERE {} = ?", table, key));
    if (!remove) return remove.GetError();
    statements.remove = *remove;
    // A newer version's columns would be emptied by a replacement.
    if (stored->size() > type.columns.size()) {
        const auto update =
            MakeStatement(fmt::format("UPDATE {} SET {} WHERE {} = ?1", table, assignments, key));
        if (!update) return update.GetError();
        statements.update = *update;
    }
    return &statements;
}

// ---------------------------------------------------------------------------------------------------- rows

engine::Result<void> Database::Step(sqlite3_stmt* statement, const RowType& type) {
    const int code = sqlite3_step(statement);
    engine::Result<void> result;
    if (code != SQLITE_DONE) result = GetError(fmt::format("{} can't be written", type.table));
    sqlite3_reset(statement);
    return result;
}

engine::Result<void> Database::Save(const RowType& type, const void* row) {
    const auto statements = GetStatements(type);
    if (!statements) return statements.GetError();
    for (sqlite3_stmt* statement : {(*statements)->update, (*statements)->save}) {
        if (!statement) continue;
        for (size_t i = 0; i < type.columns.size(); ++i)
            Bind(statement, int(i) + 1, type.columns[i], row, i == 0);
        if (auto written = Step(statement, type); !written) return written;
        if (sqlite3_changes(m_handle) > 0) return {};
    }
    return {};
}

engine::Result<void> Database::Delete(const RowType& type, const void* rowWithKey) {
    const auto statements = GetStatements(type);
    if (!statements) return statements.GetError();
    Bind((*statements)->remove, 1, type.columns.front(), rowWithKey, true);
    return Step((*statements)->remove, type);
}

engine::Result<int> Database::DeleteAll(const RowType& type) {
    if (auto deleted = Run(fmt::format("DELETE FROM {}", Quote(type.table))); !deleted)
        return deleted.GetError();
    return sqlite3_changes(m_handle);
}

engine::Result<int> Database::Count(const RowType& type) {
    const auto statement = MakeStatement(fmt::format("SELECT count(*) FROM {}", Quote(type.table)));
    if (!statement) return statement.GetError();
    const int count = sqlite3_step(*statement) == SQLITE_ROW ? sqlite3_column_int(*statement, 0) : 0;
    if (sqlite3_finalize(*statement) != SQLITE_OK)
        return GetError(fmt::format("{} can't be read", type.table));
    return count;
}

engine::Result<void> Database::Read(const RowType& type, const std::string& ending, void* row, Take take,
                                    void* context) {
    const auto statement =
        MakeStatement(fmt::format("SELECT {} FROM {} {}", ListColumns(type), Quote(type.table), ending));
    if (!statement) return statement.GetError();
    while (sqlite3_step(*statement) == SQLITE_ROW) {
        for (size_t i = 0; i < type.columns.size(); ++i) ReadColumn(*statement, int(i), type.columns[i], row);
        take(context);
    }
    if (sqlite3_finalize(*statement) != SQLITE_OK)
        return GetError(fmt::format("{} can't be read", type.table));
    return {};
}

engine::Result<void> Database::Begin() { return Run("BEGIN IMMEDIATE"); }

engine::Result<void> Database::Commit() {
    auto committed = Run("COMMIT");
    if (!committed) RollBack();
    return committed;
}

void Database::RollBack() {
    if (!sqlite3_get_autocommit(m_handle)) (void)Run("ROLLBACK");
}

}  // namespace game
