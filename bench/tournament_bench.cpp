// The battle log comes with the teams of everybody in it. The baseline only reads the records, and computes
// no hero.
#include <benchmark/benchmark.h>

#include <fstream>
#include <iterator>

#include "bench/signed_in_player.h"
#include "net/parse.h"
#include "proto/messages.pb.h"
#include "proto/tournament_records.pb.h"
#include "tournament/season_models.h"
#include "tournament/tournament_model.h"

namespace {

using namespace game;
using namespace Torvane::Game;

constexpr int FIGHTS = 50;

// Each against somebody else, from all leagues.
std::vector<PBServerSeasonRecordModel> MakeLog() {
    marchlit::protobuf::AdminAddBotsRequest rivals;
    std::ifstream file(CONTENT_FOLDER "/Server/AdminAddBotsRequest.bytes", std::ios::binary);
    rivals.ParseFromIstream(&file);
    std::vector<PBServerSeasonRecordModel> log(FIGHTS);
    for (int i = 0; i < FIGHTS && rivals.bots_size() > 0; ++i) {
        log[size_t(i)].mutable_attacker()->set__id("me");
        *log[size_t(i)].mutable_defender() = rivals.bots(i * rivals.bots_size() / FIGHTS);
        log[size_t(i)].mutable_defender()->set__id("other");
    }
    return log;
}

// The limit: 30 milliseconds.
void ReadALogOfFights(benchmark::State& state) {
    const SignedInPlayer player;
    AppState::CurrentUserContext()->model().tournamentModel->userTournamentID = "me";
    const auto log = MakeLog();
    for (auto _ : state) {
        const std::vector<TournamentRecordModel> fights(log.begin(), log.end());
        if (fights.back().defender.heroFormation.Count() == 0) state.SkipWithError("nobody has a team");
    }
}
BENCHMARK(ReadALogOfFights)->Unit(benchmark::kMillisecond);

void ParseALogOfFights(benchmark::State& state) {
    const SignedInPlayer player;
    const auto log = MakeLog();
    for (auto _ : state)
        for (const auto& fight : log) {
            PBServerTournamentDataModel data;
            benchmark::DoNotOptimize(Parse(fight.defender().data(), data));
        }
}
BENCHMARK(ParseALogOfFights)->Unit(benchmark::kMillisecond);

}  // namespace
