// A player's rows through storage, and by hand-written statements on a file of the same kind.
#include <benchmark/benchmark.h>
#include <fmt/format.h>

#define SQLITE_HAS_CODEC
#include <sqlcipher/sqlite3.h>
#include <unistd.h>

#include <filesystem>

#include "app/app_state.h"
#include "app/settings.h"
#include "engine/base/log.h"
#include "engine/base/virtual_device.h"
#include "storage/db_controller.h"
#include "storage/rows/gear_rows.h"

namespace {

using namespace game;

constexpr int ROWS = 2000;
constexpr const char* PLAYER = "player-0001";

std::vector<DBGearModel> MakeGears() {
    std::vector<DBGearModel> gears;
    for (int i = 0; i < ROWS; ++i) {
        gears.push_back({.uuid = fmt::format("8f14e45f-ceea-467f-{:04x}-{:012x}", i * 7919 % 65536, i),
                         .gear_id = 1000 + i,
                         .gear_level = i % 60,
                         .gear_star_level = i % 6,
                         .gear_random_attribute_ids = std::string(60, 'A')});
    }
    return gears;
}

// A data folder of its own, in which the player is signed in.
class Phone {
  public:
    Phone() {
        m_device.facts.dataFolder =
            std::filesystem::temp_directory_path() / fmt::format("speed_{}", getpid());
        std::filesystem::create_directories(m_device.facts.dataFolder);
        Settings::Set("storage.playerKeyEnding", "27&(4!");
        AppState::IsValidByLoginFlow = true;
        m_logWriter = engine::SetLogWriter([](engine::LogKind, std::string_view) {});
    }
    ~Phone() {
        DBController::DisposeUserConnection();
        AppState::IsValidByLoginFlow = false;
        engine::SetLogWriter(m_logWriter);
        std::filesystem::remove_all(m_device.facts.dataFolder);
    }
    std::string GetFile() const { return m_device.facts.dataFolder / "bare.db"; }

  private:
    engine::VirtualDevice m_device;
    engine::DeviceScope m_scope{m_device};
    engine::LogWriter m_logWriter;
};

class BareTable {
  public:
    explicit BareTable(const std::string& file) {
        sqlite3_open(file.c_str(), &m_handle);
        sqlite3_key(m_handle, "secret", 6);
        Run("PRAGMA locking_mode = EXCLUSIVE; PRAGMA journal_mode = WAL; PRAGMA synchronous = FULL");
        Run("CREATE TABLE gear (uuid varchar primary key not null, id integer, level integer, stars integer, "
            "attributes varchar, locked integer)");
        m_insert = Prepare("INSERT INTO gear VALUES (?1, ?2, ?3, ?4, ?5, ?6)");
        m_update = Prepare(
            "UPDATE gear SET id = ?2, level = ?3, stars = ?4, attributes = ?5, locked = ?6 "
            "WHERE uuid = ?1");
    }
    ~BareTable() {
        sqlite3_finalize(m_insert);
        sqlite3_finalize(m_update);
        sqlite3_close(m_handle);
    }
    void Run(const char* sql) { sqlite3_exec(m_handle, sql, nullptr, nullptr, nullptr); }
    sqlite3_stmt* Prepare(const char* sql) {
        sqlite3_stmt* statement = nullptr;
        sqlite3_prepare_v2(m_handle, sql, -1, &statement, nullptr);
        return statement;
    }
    void Insert(const DBGearModel& gear) { Write(m_insert, gear); }
    void Update(const DBGearModel& gear) { Write(m_update, gear); }
    std::vector<DBGearModel> Load() {
        std::vector<DBGearModel> gears;
        sqlite3_stmt* statement = Prepare("SELECT * FROM gear");
        const auto text = [&](int column) {
            return reinterpret_cast<const char*>(sqlite3_column_text(statement, column));
        };
        while (sqlite3_step(statement) == SQLITE_ROW)
            gears.push_back({text(0), sqlite3_column_int(statement, 1), sqlite3_column_int(statement, 2),
                             sqlite3_column_int(statement, 3), text(4),
                             sqlite3_column_int(statement, 5) != 0});
        sqlite3_finalize(statement);
        return gears;
    }

  private:
    static void Write(sqlite3_stmt* statement, const DBGearModel& gear) {
        const std::string& attributes = gear.gear_random_attribute_ids;
        sqlite3_bind_text(statement, 1, gear.uuid.data(), int(gear.uuid.size()), SQLITE_STATIC);
        sqlite3_bind_int(statement, 2, gear.gear_id);
        sqlite3_bind_int(statement, 3, gear.gear_level);
        sqlite3_bind_int(statement, 4, gear.gear_star_level);
        sqlite3_bind_text(statement, 5, attributes.data(), int(attributes.size()), SQLITE_STATIC);
        sqlite3_bind_int(statement, 6, gear.lock_status);
        sqlite3_step(statement);
        sqlite3_reset(statement);
    }

    sqlite3* m_handle = nullptr;
    sqlite3_stmt* m_insert;
    sqlite3_stmt* m_update;
};

void Level(std::vector<DBGearModel>& gears) {
    for (DBGearModel& gear : gears) ++gear.gear_level;
}

void SaveTwoThousandRows(benchmark::State& state) {
    const Phone phone;
    std::vector<DBGearModel> gears = MakeGears();
    (void)DBController::UpdateOrInsertAll(PLAYER, gears);
    for (auto _ : state) {
        Level(gears);
        if (!DBController::UpdateOrInsertAll(PLAYER, gears)) state.SkipWithError("not saved");
    }
}
BENCHMARK(SaveTwoThousandRows)->Unit(benchmark::kMillisecond)->UseRealTime();

void BareSaveOfTwoThousandRows(benchmark::State& state) {
    const Phone phone;
    BareTable table(phone.GetFile());
    std::vector<DBGearModel> gears = MakeGears();
    for (const DBGearModel& gear : gears) table.Insert(gear);
    for (auto _ : state) {
        Level(gears);
        table.Run("BEGIN");
        for (const DBGearModel& gear : gears) table.Update(gear);
        table.Run("COMMIT");
    }
}
BENCHMARK(BareSaveOfTwoThousandRows)->Unit(benchmark::kMillisecond)->UseRealTime();

void LoadTwoThousandRows(benchmark::State& state) {
    const Phone phone;
    (void)DBController::UpdateOrInsertAll(PLAYER, MakeGears());
    for (auto _ : state) benchmark::DoNotOptimize(DBController::QueryAll<DBGearModel>(PLAYER));
}
BENCHMARK(LoadTwoThousandRows)->Unit(benchmark::kMillisecond)->UseRealTime();

void BareLoadOfTwoThousandRows(benchmark::State& state) {
    const Phone phone;
    BareTable table(phone.GetFile());
    table.Run("BEGIN");
    for (const DBGearModel& gear : MakeGears()) table.Insert(gear);
    table.Run("COMMIT");
    for (auto _ : state) benchmark::DoNotOptimize(table.Load());
}
BENCHMARK(BareLoadOfTwoThousandRows)->Unit(benchmark::kMillisecond)->UseRealTime();

void SaveOneRow(benchmark::State& state) {
    const Phone phone;
    std::vector<DBGearModel> gears = MakeGears();
    (void)DBController::UpdateOrInsertAll(PLAYER, gears);
    for (auto _ : state) {
        ++gears[7].gear_level;
        if (!DBController::UpdateOrInsert(PLAYER, gears[7])) state.SkipWithError("not saved");
    }
}
BENCHMARK(SaveOneRow)->Unit(benchmark::kMicrosecond)->UseRealTime();

void BareSaveOfOneRow(benchmark::State& state) {
    const Phone phone;
    BareTable table(phone.GetFile());
    std::vector<DBGearModel> gears = MakeGears();
    table.Run("BEGIN");
    for (const DBGearModel& gear : gears) table.Insert(gear);
    table.Run("COMMIT");
    for (auto _ : state) {
        ++gears[7].gear_level;
        table.Update(gears[7]);
    }
}
BENCHMARK(BareSaveOfOneRow)->Unit(benchmark::kMicrosecond)->UseRealTime();

// What a start waits for: the key, and a look whether any table lacks a column.
void OpenAPlayersFile(benchmark::State& state) {
    const Phone phone;
    for (auto _ : state) {
        if (!DBController::CheckThenPrepareUserDB(PLAYER)) state.SkipWithError("not opened");
        DBController::DisposeUserConnection();
    }
}
BENCHMARK(OpenAPlayersFile)->Unit(benchmark::kMillisecond)->UseRealTime();

void BareOpening(benchmark::State& state) {
    const Phone phone;
    for (auto _ : state) BareTable table(phone.GetFile());
}
BENCHMARK(BareOpening)->Unit(benchmark::kMillisecond)->UseRealTime();

}  // namespace
