// How long a member waits from the first scene until he sees his home, and for how long a frame stands still
// at most: on the loading page, and as his home appears. The first start of a process counts: later ones find
// pictures and tables already read.
#include <benchmark/benchmark.h>

#include <algorithm>
#include <chrono>
#include <filesystem>

#include "app/app_model.h"
#include "app/app_models.h"
#include "app/app_state.h"
#include "app/settings.h"
#include "assets/packed_assets.h"
#include "battle/battle_entry.h"
#include "battle/page_paths.h"
#include "engine/base/static_state.h"
#include "engine/base/virtual_device.h"
#include "engine/scene/engine.h"
#include "engine/scene/scene.h"
#include "engine/window.h"
#include "heroes/hero_controller.h"
#include "heroes/hero_model.h"
#include "home/page_paths.h"
#include "levelmap/page_paths.h"
#include "player/user_context.h"
#include "player/user_model.h"
#include "server/game_server.h"
#include "server/http_host.h"
#include "startup/app_life.h"
#include "startup/scenes.h"
#include "storage/db_controller.h"
#include "ui/page_manager.h"

namespace {

using namespace game;
namespace fs = std::filesystem;

constexpr double LONGEST_WAIT = 60;  // seconds

double Now() {
    return std::chrono::duration<double>(std::chrono::steady_clock::now().time_since_epoch()).count();
}

struct App {
    App() {
        // Benchmarks that ran before have read settings from folders that hold none.
        engine::StaticState::ForgetAll();
        device.facts.builtInFolder = CONTENT_FOLDER;
        device.facts.dataFolder = folder / "data";
        device.facts.cacheFolder = folder / "cache";
        device.facts.deviceId = "phone-1";
        engine.SetAssets(&assets);
        Settings::Set("server.address", host.GetAddress());
        Settings::Set("server.log", host.GetAddress());
        Settings::Set("tutorial.skip", "on");
        Scenes::Register(engine.GetScene());
    }
    ~App() {
        AppLife::ClearDataWhenReLanching();
        engine::StaticState::ForgetAll();
        fs::remove_all(folder);
    }
    void Agree() {
        if (!AppModels::LoadAppModel()) return;
        AppModels::appModel()->row.gdprApproved = true;
        AppModels::SaveAppModel();
        DBController::CloseAppConnection();  // the start opens it for itself
    }

    // Tells how many seconds the frame has taken by the clock, which the next one makes up for.
    double RunFrame() {
        const double start = Now();
        engine.Frame(lastFrame);
        lastFrame = Now() - start;
        device.Advance(lastFrame);
        return lastFrame;
    }
    // Tells how long the longest frame has taken.
    double RunFor(double seconds) {
        double longest = 0;
        for (const double start = Now(); Now() - start < seconds;) longest = std::max(longest, RunFrame());
        return longest;
    }

    double lastFrame = 0;
    fs::path folder = fs::temp_directory_path() / "startup_bench";
    engine::VirtualDevice device;
    engine::DeviceScope scope{device};
    engine::Engine engine;
    engine::Window window{engine, "", true};
    PackedAssets assets;
    server::GameServer gameServer{folder / "members.bin", fs::path(CONTENT_FOLDER) / "Downloads"};
    server::HttpHost host{gameServer};
};

void StartUntilHome(benchmark::State& state) {
    App app;
    app.Agree();
    double longestLoading = 0, longestAtHome = 0;
    for (auto _ : state) {
        app.engine.GetScene().Load(Scenes::INIT);
        const double start = Now();
        for (int framesAtHome = 0; framesAtHome < 10;) {
            if (Now() - start > LONGEST_WAIT) return state.SkipWithError("he never came home");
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
        App app;
        app.Agree();
        app.engine.GetScene().Load(Scenes::INIT);
        for (const double start = Now(); !PageManager::IsPageOpened(PagePaths::HomeUI); app.RunFrame())
            if (Now() - start > LONGEST_WAIT) return state.SkipWithError("he never came home");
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
