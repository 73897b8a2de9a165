// How long a member waits from the first scene until he sees his home, and for how long a frame stands still
// at most: on the loading page, and as his home appears. The first start of a process counts: later ones find
// pictures and tables already read.
#include <benchmark/benchmark.h>

#include <algorithm>

#include "app/app_state.h"
#include "battle/battle_entry.h"
#include "battle/page_paths.h"
#include "bench/started_app.h"
#include "heroes/hero_controller.h"
#include "heroes/hero_model.h"
#include "levelmap/page_paths.h"
#include "player/user_context.h"
#include "player/user_model.h"

namespace {

using namespace game;

void StartUntilHome(benchmark::State& state) {
    StartedApp app;
    double longestLoading = 0, longestAtHome = 0;
    for (auto _ : state) {
        app.engine.GetScene().Load(Scenes::INIT);
        const double start = StartedApp::Now();
        for (int framesAtHome = 0; framesAtHome < 10;) {
            if (StartedApp::Now() - start > StartedApp::LONGEST_WAIT)
                return state.SkipWithError("he never came home");
            const double frame = app.RunFrame();
            const bool isAtHome = PageManager::IsPageOpened(PagePaths::HomeUI);
            framesAtHome += isAtHome;
            double& longest = isAtHome ? longestAtHome : longestLoading;
            longest = std::max(longest, frame);
        }
    }
    state.counters["longest_loading_ms"] = longestLoading * 1000;
    state.counters["longest_at_home_ms"] = longestAtHome * 1000;
}
BENCHMARK(StartUntilHome)->Unit(benchmark::kMillisecond)->UseRealTime()->Iterations(1);

// The first one after the start, of a player with four heroes, from the fall of the curtain until both sides
// stand on the field. To be run alone: what others have shown needn't be decoded again.
void LongestFrameWhileABattleOpens(benchmark::State& state) {
    constexpr int32_t STAGE = 10105;
    constexpr int HEROES[] = {11, 12, 14};  // beside the first one, who stands at 4
    for (auto _ : state) {
        StartedApp app;
        if (!app.GoHome()) return state.SkipWithError("he never came home");
        UserContext& player = *AppState::CurrentUserContext();
        for (int slot = 1; const int hero : HEROES)
            player.model().heroFormation->Set(player.Get<HeroController>().ObtainHeroModel(hero)->id, slot++);
        UiParams parameters;
        parameters.Set("StageID", STAGE);
        PageManager::OpenPage(PagePaths::PVEBattlePrepare, parameters);
        app.RunFor(2);

        player.Get<BattleEntry>().EnterBattleLevel(STAGE);
        const double longest = app.RunFor(5);
        if (!PageManager::IsPageOpened(PagePaths::PVEBattleLevel))
            return state.SkipWithError("no battle has opened");
        state.SetIterationTime(longest);
    }
}
BENCHMARK(LongestFrameWhileABattleOpens)->Unit(benchmark::kMillisecond)->UseManualTime()->Iterations(1);

}  // namespace
