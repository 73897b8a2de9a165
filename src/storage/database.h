#pragma once
#include <cstdint>
#include <filesystem>
#include <functional>
#include <memory>
#include <span>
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

    // Creates the tables and adds the columns that an older file lacks.
    engine::Result<void> Prepare(std::span<const RowType> types);
    // Reads the whole file: an error of damage when any of it is damaged. For a start or a login, not for
    // every save.
    engine::Result<void> Check();

    // Both tell how many rows they concerned. A row is written over the one with the same key, if there is
    // one, and takes its place in the stored order. For a deletion only the keys matter.
    template <class Row>
    engine::Result<int> Save(std::span<const Row> rows) {
        return Save(ROW_TYPE<Row>, rows.data(), rows.size(), sizeof(Row));
    }
    template <class Row>
    engine::Result<int> Delete(std::span<const Row> rows) {
        return Delete(ROW_TYPE<Row>, rows.data(), rows.size(), sizeof(Row));
    }
    engine::Result<int> DeleteAll(const RowType& type);
    engine::Result<int> Count(const RowType& type);

    // The rows in stored order, or as a clause of our own says, such as "ORDER BY date". Never put anything
    // from outside into it.
    template <class Row>
    engine::Result<std::vector<Row>> Query(const std::string& clause = "") {
        std::vector<Row> rows;
        const auto read = Read(ROW_TYPE<Row>, clause, [&rows] { return &rows.emplace_back(); });
        if (!read) return read.GetError();
        return rows;
    }

    // Everything between Begin and Commit is written together or not at all.
    engine::Result<void> Begin();
    engine::Result<void> Commit();
    void RollBack();
    bool IsWriting() const;  // between the two

    // The only errors that mean that a file is damaged or locked with another key.
    static bool IsDamage(const engine::Error& error);

  private:
    struct Finalize {
        void operator()(sqlite3_stmt* statement) const;
    };
    using Statement = std::unique_ptr<sqlite3_stmt, Finalize>;
    // What is prepared once for a table.
    struct Statements {
        Statement update, insert, remove;
    };

    Database(std::filesystem::path path, sqlite3* handle) : m_path(std::move(path)), m_handle(handle) {}
    static engine::Result<std::unique_ptr<Database>> Connect(const std::filesystem::path& file,
                                                             const std::string& key);
    engine::Error GetError(const std::string& what) const;
    engine::Result<void> Run(const std::string& sql);
    engine::Result<Statement> MakeStatement(const std::string& sql);
    engine::Result<void> Read(const std::string& sql, const std::function<void(sqlite3_stmt*)>& takeRow);

    engine::Result<void> PrepareTable(const RowType& type);
    engine::Result<std::vector<std::string>> GetStoredColumns(const RowType& type);
    engine::Result<const Statements*> GetStatements(const RowType& type);

    engine::Result<int> Save(const RowType& type, const void* rows, size_t count, size_t size);
    engine::Result<int> Delete(const RowType& type, const void* rows, size_t count, size_t size);
    engine::Result<int> Write(sqlite3_stmt* statement, const RowType& type,
                              std::span<const RowColumn> columns, const void* row);
    engine::Result<void> Read(const RowType& type, const std::string& clause,
                              const std::function<void*()>& addRow);

    std::filesystem::path m_path;
    sqlite3* m_handle;
    std::unordered_map<const char*, Statements> m_statements;
};

}  // namespace game
