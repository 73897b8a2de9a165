// What a battle on the screen costs: four heroes against six monsters, with a pet on either side, all bars,
// and whatever flies and flashes. Our own work is measured without filling pixels; the baseline is the same
// frame with its pixels.
#include <benchmark/benchmark.h>

#include <algorithm>
#include <chrono>
#include <vector>

#include "app/localization_service.h"
#include "app/message_center.h"
#include "assets/packed_assets.h"
#include "battle/actor_defines.h"
#include "battle/battle_controller.h"
#include "battle/modes/test_battle_model.h"
#include "battle/page_paths.h"
#include "battles/tables.h"
#include "engine/base/virtual_device.h"
#include "engine/draw/painter.h"
#include "engine/scene/engine.h"
#include "engine/scene/scene.h"
#include "engine/ui/scene_view.h"
#include "ui/page_manager.h"

namespace {

using namespace game;

constexpr double FRAME_SECONDS = 1.0 / 60;
constexpr int32_t STAGE = 10105;

using Clock = std::chrono::steady_clock;

class BattleScreen {
  public:
    explicit BattleScreen(std::unique_ptr<engine::Painter> painter) : m_painter(std::move(painter)) {
        device.facts.builtInFolder = CONTENT_FOLDER;
        engine.SetAssets(&m_assets);
        PackedAssets::CacheAllSheets();
        battles::UseTables(TABLES_FOLDER);
        LocalizationService::Instance().ReadFiles();
        MessageCenter::Init();
        PageManager::Init();
        engine.GetDrawStage().Add([this] {
            if (m_view.Draw(*m_painter)) m_painter->Present();
        });
    }
    ~BattleScreen() { PageManager::CloseAllPage(); }

    void Begin() {
        m_controller = std::make_unique<BattleController>();
        m_controller->Start(std::make_shared<FullBattleModel>(STAGE));
        PageManager::OpenPage(PagePaths::PVERoundBattle, nullptr, true);
        PageManager::OpenPage(PagePaths::PVEBattle, nullptr, true);
        UiParams parameters;
        parameters.Set(ActorDefines::STAGE_RESOURCE_MAP, "battleground_101");
        PageManager::OpenPage(PagePaths::PVEBattleLevel, parameters);
    }
    void Frame() {
        if (!PageManager::IsPageOpened(PagePaths::PVEBattleLevel)) Begin();
        engine.Frame(FRAME_SECONDS);
    }

    engine::VirtualDevice device;
    engine::DeviceScope scope{device};
    engine::Engine engine;

  private:
    PackedAssets m_assets;
    engine::SceneView m_view{engine.GetScene()};
    std::unique_ptr<engine::Painter> m_painter;
    std::unique_ptr<BattleController> m_controller;
};

void RunBattle(benchmark::State& state, std::unique_ptr<engine::Painter> painter) {
    BattleScreen screen(std::move(painter));
    for (int i = 0; i < 6 * 60; ++i) screen.Frame();  // both sides stand, all pictures are made
    std::vector<double> frames;
    for (auto _ : state) {
        const Clock::time_point start = Clock::now();
        screen.Frame();
        frames.push_back(std::chrono::duration<double, std::milli>(Clock::now() - start).count());
    }
    std::sort(frames.begin(), frames.end());
    state.counters["99_of_100_below_ms"] = frames[frames.size() * 99 / 100];
}

void FrameOfABattle(benchmark::State& state) { RunBattle(state, engine::Painter::ForMeasuring(750, 1334)); }
BENCHMARK(FrameOfABattle)->Unit(benchmark::kMicrosecond);

void FrameOfABattleWithPixels(benchmark::State& state) {
    RunBattle(state, engine::Painter::ForPicture(750, 1334));
}
// The worst frame of a hundred is only known after many hundreds.
BENCHMARK(FrameOfABattleWithPixels)->Unit(benchmark::kMicrosecond)->MinTime(5);

}  // namespace
