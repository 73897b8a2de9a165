// How long a member waits from the first scene until he sees his home, and for how long a frame stands still
// at most: on the loading page, and as his home appears. The first start of a process counts: later ones find
// pictures and tables already read.
#include <benchmark/benchmark.h>

#include <algorithm>
#include <chrono>
#include <filesystem>

#include "app/app_model.h"
#include "app/app_models.h"
#include "app/settings.h"
#include "assets/packed_assets.h"
#include "engine/base/static_state.h"
#include "engine/base/virtual_device.h"
#include "engine/scene/engine.h"
#include "engine/scene/scene.h"
#include "engine/window.h"
#include "home/page_paths.h"
#include "player/user_context.h"
#include "server/game_server.h"
#include "server/http_host.h"
#include "startup/app_life.h"
#include "startup/scenes.h"
#include "storage/db_controller.h"
#include "ui/page_manager.h"

namespace {

using namespace game;
namespace fs = std::filesystem;

constexpr double LONGEST_START = 60;  // seconds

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
        int framesAtHome = 0;
        for (double last = start, frame = 0; framesAtHome < 10; last += frame) {
            if (last - start > LONGEST_START) return state.SkipWithError("he never came home");
            app.engine.Frame(frame);
            frame = Now() - last;
            app.device.Advance(frame);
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

}  // namespace
