/*
 * Measures how fast rows come out of a configuration table of 5000 entries: at the first lookup,
 * by id, and in a walk through all of them, beside a bare protobuf parse of the same bytes. The
 * serialized table is made once and shared by all benchmarks. Those that go through ConfigTables
 * first install a reader that hands out these bytes, and put an empty one back at their end,
 * because the reader outlives the benchmark that sets it.
 */
#include <benchmark/benchmark.h>
#include <google/protobuf/arena.h>

#include "proto/gear_config.pb.h"
#include "proto/server_state.pb.h"
#include "storage/config_access.h"

namespace {

using namespace game;
using Torvane::Game::PBGearConfig;
using Torvane::Game::PBGearConfigDatabase;

constexpr int ROWS = 5000;

// A table like the game's larger ones, its ids in no order.
const std::string& GetTable() {
    static const std::string s_bytes = [] {
        PBGearConfigDatabase table;
        for (int i = 0; i < ROWS; ++i) {
            // 7 and 5000 have no common factor, so each id from 10000 to 14999 comes exactly once:
            // row 1 gets 10007, row 714 gets 14998, and row 715 wraps around to 10005.
            const int id = 10000 + i * 7 % ROWS;
            auto* entry = table.add_configs_map();
            entry->set_key(id);
            PBGearConfig* row = entry->mutable_value();
            row->set_gearid(id);
            row->set_gearqualityscore(i * 0.5);
            row->set_geariconid("gear_icon_" + std::to_string(id));
            for (int position = 0; position < 6; ++position) {
                auto* pool = row->add_gearrandomattributeids();
                pool->set_key(position);
                pool->set_value(id + position);
            }
        }
        return table.SerializeAsString();
    }();
    return s_bytes;
}

void UseTable() {
    // The name asked for is ignored, so only PBGearConfig may be looked up while this reader is
    // set. Each read gets its own copy of the bytes.
    ConfigTables::SetReader([](const std::string&) -> engine::Result<std::string> { return GetTable(); });
}

void FirstUseOfATable(benchmark::State& state) {
    for (auto _ : state) {
        // Set inside the loop, unlike in RowById, so that each lookup follows a newly set reader.
        UseTable();
        benchmark::DoNotOptimize(GetConfig<PBGearConfig>(10000));
    }
    ConfigTables::SetReader({});
}
BENCHMARK(FirstUseOfATable)->Unit(benchmark::kMillisecond);

// The same bytes read by the library alone.
void BareParseOfATable(benchmark::State& state) {
    for (auto _ : state) {
        // A new arena for each parse; its release of all rows at once is measured too.
        google::protobuf::Arena arena;
        auto* table = google::protobuf::Arena::CreateMessage<PBGearConfigDatabase>(&arena);
        benchmark::DoNotOptimize(table->ParseFromString(GetTable()));
    }
}
BENCHMARK(BareParseOfATable)->Unit(benchmark::kMillisecond);

void RowById(benchmark::State& state) {
    UseTable();
    int id = 0;
    for (auto _ : state) {
        // A step without a common factor with 5000 visits each row once before it repeats, far
        // from the row before: 3331, 1662, 4993 and so on.
        id = (id + 3331) % ROWS;
        benchmark::DoNotOptimize(GetConfig<PBGearConfig>(10000 + id));
    }
    ConfigTables::SetReader({});
}
BENCHMARK(RowById);

void WalkThroughATable(benchmark::State& state) {
    UseTable();
    for (auto _ : state) {
        double score = 0;
        for (const PBGearConfig& row : GetAllConfigs<PBGearConfig>()) score += row.gearqualityscore();
        benchmark::DoNotOptimize(score);
    }
    ConfigTables::SetReader({});
}
BENCHMARK(WalkThroughATable)->Unit(benchmark::kMicrosecond);

}  // namespace
