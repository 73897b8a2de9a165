#pragma once
#include <algorithm>
#include <chrono>
#include <filesystem>

#include "app/app_model.h"
#include "app/app_models.h"
#include "app/settings.h"
#include "assets/packed_assets.h"
#include "engine/base/host_facts.h"
#include "engine/base/static_state.h"
#include "engine/base/virtual_device.h"
#include "engine/scene/engine.h"
#include "engine/scene/scene.h"
#include "engine/window.h"
#include "home/page_paths.h"
#include "server/game_server.h"
#include "server/http_host.h"
#include "startup/app_life.h"
#include "startup/scenes.h"
#include "storage/db_controller.h"
#include "ui/page_manager.h"

namespace game {

// The whole app on a phone that nothing has been installed on, with a server beside it, drawn without a
// display.
struct StartedApp {
    static constexpr double LONGEST_WAIT = 60;  // seconds

    StartedApp() {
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
        Agree();
    }
    ~StartedApp() {
        AppLife::ClearDataWhenReLanching();
        engine::StaticState::ForgetAll();
        std::filesystem::remove_all(folder);
    }

    static double Now() {
        return std::chrono::duration<double>(std::chrono::steady_clock::now().time_since_epoch()).count();
    }
    // Tells how many seconds the frame has taken by the clock, which the next one makes up for.
    double RunFrame() {
        const double start = Now(), workBefore = engine::GetThreadSeconds();
        engine.Frame(lastFrame);
        lastFrame = Now() - start;
        mostWork = std::max(mostWork, engine::GetThreadSeconds() - workBefore);
        device.Advance(lastFrame);
        return lastFrame;
    }
    // Tells how long the longest frame has taken.
    double RunFor(double seconds) {
        double longest = 0;
        for (const double start = Now(); Now() - start < seconds;) longest = std::max(longest, RunFrame());
        return longest;
    }
    // False when he never got there.
    bool GoHome() {
        engine.GetScene().Load(Scenes::INIT);
        for (const double start = Now(); !PageManager::IsPageOpened(PagePaths::HomeUI); RunFrame())
            if (Now() - start > LONGEST_WAIT) return false;
        return true;
    }

    double lastFrame = 0;
    double mostWork = 0;  // of a frame's own thread, however busy the computer is
    std::filesystem::path folder = std::filesystem::temp_directory_path() / "startup_bench";
    engine::VirtualDevice device;
    engine::DeviceScope scope{device};
    engine::Engine engine;
    engine::Window window{engine, "", true};
    PackedAssets assets;
    server::GameServer gameServer{folder / "members.bin",
                                  std::filesystem::path(CONTENT_FOLDER) / "Downloads"};
    server::HttpHost host{gameServer};

  private:
    static void Agree() {
        if (!AppModels::LoadAppModel()) return;
        AppModels::appModel()->row.gdprApproved = true;
        AppModels::SaveAppModel();
        DBController::CloseAppConnection();  // the start opens it for itself
    }
};

}  // namespace game
