#pragma once
#include <cstdint>
#include <filesystem>
#include <memory>
#include <string>
#include <unordered_map>
#include <vector>

#include "engine/base/result.h"
#include "storage/row.h"

struct sqlite3;
struct sqlite3_stmt;

namespace game {

// One encrypted database file. Rows go in and out as the structs that declare them; nobody writes SQL for a
// table.
class Database {
  public:
    // Creates the file when there is none. A wrong key shows at the first use of a table, not here.
    static engine::Result<std::unique_ptr<Database>> Open(const std::filesystem::path& file,
                                                          const std::string& key);
    Database(const Database&) = delete;
    ~Database();

    const std::filesystem::path& GetPath() const { return m_path; }

    // Creates the table, or adds the columns that an older file lacks.
    engine::Result<void> Prepare(const RowType& type);
    engine::Result<void> Prepare(std::span<const RowType> types);  // all or none

    // Writes a row over the one with the same key, if there is one.
    engine::Result<void> Save(const RowType& type, const void* row);
    engine::Result<void> Delete(const RowType& type, const void* rowWithKey);
    engine::Result<int> DeleteAll(const RowType& type);
    engine::Result<int> Count(const RowType& type);

    // Calls `take` for every row, which it fills into `row`. `ending` is a clause of our own, such as "ORDER
    // BY date".
    using Take = void (*)(void* context);
    engine::Result<void> Read(const RowType& type, const std::string& ending, void* row, Take take,
                              void* context);

    template <class Row>
    engine::Result<std::vector<Row>> Query(const std::string& ending = "") {
        struct Context {
            Row row;
            std::vector<Row> rows;
        } context;
        const auto read = Read(
            ROW_TYPE<Row>, ending, &context.row,
            [](void* raw) {
                auto* into = static_cast<Context*>(raw);
                into->rows.push_back(std::exchange(into->row, Row{}));
            },
            &context);
        if (!read) return read.GetError();
        return std::move(context.rows);
    }

    // Everything between the two is written together or not at all.
    engine::Result<void> Begin();
    engine::Result<void> Commit();
    void RollBack();

    // The only errors that mean that a file is damaged or locked with another key.
    static bool IsDamage(const engine::Error& error);

  private:
    // What is prepared once for a table.
    struct Statements {
        sqlite3_stmt* save = nullptr;
        sqlite3_stmt* update = nullptr;  // only for a table with columns that this version doesn't know
        sqlite3_stmt* remove = nullptr;
    };

    Database(std::filesystem::path path, sqlite3* handle) : m_path(std::move(path)), m_handle(handle) {}
    engine::Error GetError(const std::string& what) const;
    engine::Result<void> Run(const std::string& sql);
    engine::Result<sqlite3_stmt*> MakeStatement(const std::string& sql);
    engine::Result<Statements*> GetStatements(const RowType& type);
    engine::Result<std::vector<std::string>> GetStoredColumns(const RowType& type);
    engine::Result<void> Step(sqlite3_stmt* statement, const RowType& type);

    std::filesystem::path m_path;
    sqlite3* m_handle;
    std::unordered_map<const char*, Statements> m_statements;
};

}  // namespace game
