// Dragging the home map, and the level map along its whole road, below both bars of the home screen: our own
// work, without filling the pixels. The limit is 4 ms, for all but one of a hundred frames.
#include <benchmark/benchmark.h>

#include <algorithm>
#include <chrono>
#include <vector>

#include "app/localization_service.h"
#include "assets/packed_assets.h"
#include "bench/signed_in_player.h"
#include "engine/draw/painter.h"
#include "engine/ui/scene_view.h"
#include "home/page_paths.h"
#include "levelmap/page_paths.h"
#include "levelmap/stage_progress.h"
#include "proto/levelmap_config.pb.h"
#include "storage/save_scope.h"
#include "ui/base_page.h"
#include "ui/map_camera.h"
#include "ui/page_manager.h"

namespace {

using namespace game;

constexpr double FRAME_SECONDS = 1.0 / 60;
// At one step per frame of 1/60 second this makes 0.35 * 60 = 21 units per simulated second,
// however long a frame really takes.
constexpr float STEP = 0.35f;  // a quick finger, in units of the map

struct Map : SignedInPlayer {
    // The page that holds the camera must come first in the list: the camera is searched for under
    // the node of pages[0], once all pages are open.
    Map(std::vector<const char*> pages, const char* cameraName) {
        engine.SetAssets(&assets);
        PackedAssets::CacheAllSheets();
        LocalizationService::Instance().ReadFiles();
        PageManager::Init();
        WinAllButTheLastLand();
        for (const char* page : pages) PageManager::OpenPage(page, UiParams());
        camera = PageManager::GetPage(pages[0])->GetNode().Find<MapCamera>(cameraName);
        engine.GetDrawStage().Add([this] { view.Draw(*painter); });
        // Ten frames pass before the first measured one, so that what the pages do as they appear
        // isn't counted as dragging.
        for (int i = 0; i < 10; ++i) engine.Frame(FRAME_SECONDS);
    }
    // Runs before the members and the base are destroyed, so the pages close while the assets, the
    // engine and the signed-in player still exist.
    ~Map() { PageManager::CloseAllPage(); }

    static void WinAllButTheLastLand() {
        const SaveScope scope("player");
        for (const auto& stage : GetAllConfigs<Torvane::Game::PBStageConfig>())
            if (stage.stageid() < 11000) player<StageProgress>().SetPassStage(stage.stageid(), 3, {1, 2, 3});
    }
    PackedAssets assets;
    engine::SceneView view{engine.GetScene()};
    std::unique_ptr<engine::Painter> painter = engine::Painter::ForMeasuring(750, 1334);
    MapCamera* camera = nullptr;
};

void Drag(benchmark::State& state, Map& map, engine::Vec2 step) {
    std::vector<double> milliseconds;
    for (auto _ : state) {
        const engine::Vec2 before = map.camera->GetNode().GetLocalPosition();
        map.camera->Move(step);
        // When Move has changed nothing, the step is turned for the next iteration, which sends
        // the map back and forth. The frame of this iteration is still measured, with the map at
        // rest.
        if (map.camera->GetNode().GetLocalPosition() == before) step = step * -1;  // at an end of the map
        // The clock starts after the move, so the percentile covers the frame alone, while the
        // time that the library reports includes the move.
        const auto begin = std::chrono::steady_clock::now();
        map.engine.Frame(FRAME_SECONDS);
        milliseconds.push_back(
            std::chrono::duration<double, std::milli>(std::chrono::steady_clock::now() - begin).count());
    }
    std::ranges::sort(milliseconds);
    // With 2,000 frames this is index 1980: 19 sorted values come after it, just under one in a
    // hundred.
    state.counters["p99_ms"] = milliseconds[milliseconds.size() * 99 / 100];
}

void DragTheLevelMap(benchmark::State& state) {
    Map map({PagePaths::LevelMap, PagePaths::LevelMapUI, PagePaths::CommonUI, PagePaths::HomeUI},
            "MapCamera");
    Drag(state, map, {0, -STEP});
}
BENCHMARK(DragTheLevelMap)->Unit(benchmark::kMicrosecond)->Iterations(2000);

void DragTheHomeMap(benchmark::State& state) {
    Map map({PagePaths::HomeMap, PagePaths::CommonUI, PagePaths::HomeUI}, "Camera");
    Drag(state, map, {-STEP, 0});
}
BENCHMARK(DragTheHomeMap)->Unit(benchmark::kMicrosecond)->Iterations(2000);

}  // namespace
