// The automatic team is wanted at a touch, out of all heroes that there can be.
#include <benchmark/benchmark.h>

#include "app/guid.h"
#include "bench/signed_in_player.h"
#include "explore/explore_task_model.h"
#include "explore/explore_teams.h"
#include "heroes/hero_model.h"
#include "proto/heroes_config.pb.h"

namespace {

using namespace game;

// Sixty heroes of levels 1 to 60. The limit: 50 milliseconds, also when none of them fit.
void ChooseATeamOfSixty(benchmark::State& state, int32_t exploreId, bool isFound) {
    const SignedInPlayer player;
    UserModel& model = AppState::CurrentUserContext()->model();
    model.OwnedHeros.clear();
    for (int level = 1; level <= 60; ++level) {
        model.OwnedHeros.push_back(
            std::make_shared<HeroModel>(NewGuid(), *GetConfig<Torvane::Game::PBHeroConfig>(13)));
        model.OwnedHeros.back()->Test_SetLevel(level);
    }
    const ExploreTaskModel task(exploreId / 100, exploreId);
    ExploreTeams& teams = AppState::CurrentUserContext()->Get<ExploreTeams>();
    for (auto _ : state)
        if (teams.AutoSelectExploreTeam(task).empty() == isFound) state.SkipWithError("another result");
}
BENCHMARK_CAPTURE(ChooseATeamOfSixty, some_fit, 109, true)->Unit(benchmark::kMillisecond);
BENCHMARK_CAPTURE(ChooseATeamOfSixty, nobody_fits, 509, false)->Unit(benchmark::kMillisecond);

}  // namespace
