// All that a rich player has: saved when he leaves, loaded when he comes, and carried to the server and back.
#include <benchmark/benchmark.h>

#include "app/guid.h"
#include "bench/signed_in_player.h"
#include "player/user_storage.h"
#include "proto/user_record.pb.h"
#include "storage/rows/gear_rows.h"
#include "storage/rows/stage_rows.h"
#include "storage/rows/step_rows.h"
#include "storage/save_scope.h"

namespace {

using namespace game;

constexpr const char* PLAYER = "player";  // as the phone knows him

// A thousand days of walking, four hundred stages and 1,600 pieces of gear: 3,000 rows.
void MakeRich(const char* player) {
    const SaveScope all(player);
    DateTime day(2024, 1, 1);
    for (int i = 0; i < 1000; ++i, day = day.AddDays(1))
        (void)DBController::UpdateOrInsert(player, DBStepActivity{day.ToString("yyyy-MM-dd"), 9000 + i});
    for (int i = 0; i < 400; ++i)
        (void)DBController::UpdateOrInsert(player, DBStageModel{10101 + i / 100 * 10000 + i % 10, 3});
    for (int i = 0; i < 1600; ++i)
        (void)DBController::UpdateOrInsert(player, DBGearModel{NewGuid(), 11'010'401, 1 + i % 40});
}

std::unique_ptr<UserModel> LoadRichPlayer(benchmark::State& state) {
    auto loaded = LoadDB(PLAYER);
    if (loaded && *loaded && (*loaded)->OwnedGears.size() >= 1600) return std::move(*loaded);
    state.SkipWithError("he isn't rich");
    return nullptr;
}

// The limit: 60 milliseconds.
void LoadEverything(benchmark::State& state) {
    const SignedInPlayer player;
    MakeRich(PLAYER);
    for (auto _ : state) benchmark::DoNotOptimize(LoadRichPlayer(state));
}
BENCHMARK(LoadEverything)->Unit(benchmark::kMillisecond)->UseRealTime();

// The limit: 30 milliseconds.
void SaveEverything(benchmark::State& state) {
    const SignedInPlayer player;
    MakeRich(PLAYER);
    const auto rich = LoadRichPlayer(state);
    if (!rich) return;
    for (auto _ : state)
        if (!SaveDB(*rich)) state.SkipWithError("not saved");
}
BENCHMARK(SaveEverything)->Unit(benchmark::kMillisecond)->UseRealTime();

// The limit, each way: 20 milliseconds.
void WriteABackup(benchmark::State& state) {
    const SignedInPlayer player;
    MakeRich(PLAYER);
    const auto rich = LoadRichPlayer(state);
    if (!rich) return;
    for (auto _ : state) benchmark::DoNotOptimize(ToProtoGameData(*rich));
}
BENCHMARK(WriteABackup)->Unit(benchmark::kMillisecond);

void ReadABackup(benchmark::State& state) {
    const SignedInPlayer player;
    MakeRich(PLAYER);
    const auto rich = LoadRichPlayer(state);
    if (!rich) return;
    const Torvane::Game::PBServerGameDataModel backup = ToProtoGameData(*rich);
    for (auto _ : state) {
        UserModel restored(PLAYER, "");
        if (!ConvertGameData(backup, restored)) state.SkipWithError("not read");
    }
}
BENCHMARK(ReadABackup)->Unit(benchmark::kMillisecond);

}  // namespace
