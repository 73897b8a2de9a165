// What a call of the game server costs beside the same POST by the bare library, and how much of it the main
// thread feels. Both go over loopback to the same local server.
#include <benchmark/benchmark.h>
#include <curl/curl.h>
#include <fmt/format.h>
#include <unistd.h>

#include <algorithm>
#include <chrono>
#include <filesystem>

#include "app/settings.h"
#include "engine/base/virtual_device.h"
#include "engine/scene/engine.h"
#include "net/api_manager.h"
#include "server/game_server.h"
#include "server/http_host.h"

namespace {

using namespace game;
using Clock = std::chrono::steady_clock;

struct World {
    World() { Settings::Set("server.address", host.GetAddress()); }

    engine::VirtualDevice device;
    engine::DeviceScope scope{device};
    engine::Engine engine;
    server::GameServer gameServer{std::filesystem::temp_directory_path() /
                                  fmt::format("net_bench_{}", getpid())};
    server::HttpHost host{gameServer};
};

size_t Ignore(char*, size_t size, size_t count, void*) { return size * count; }

void PostByBareLibrary(benchmark::State& state) {
    World world;
    CURL* curl = curl_easy_init();
    curl_easy_setopt(curl, CURLOPT_URL, (world.host.GetAddress() + "server/get").c_str());
    curl_easy_setopt(curl, CURLOPT_WRITEFUNCTION, &Ignore);
    curl_easy_setopt(curl, CURLOPT_POSTFIELDS, "");
    for (auto _ : state) curl_easy_perform(curl);
    curl_easy_cleanup(curl);
}
BENCHMARK(PostByBareLibrary)->Unit(benchmark::kMillisecond)->UseRealTime();

// Frames are stepped without pause, as often as it takes.
void CallGameServer(benchmark::State& state) {
    World world;
    std::vector<double> mainThread;
    for (auto _ : state) {
        bool isAnswered = false;
        double busy = 0;
        const auto step = [&](auto&& work) {
            const auto start = Clock::now();
            work();
            const double time = std::chrono::duration<double, std::milli>(Clock::now() - start).count();
            busy = std::max(busy, time);
        };
        step([&] { APIManager::Request_ServerGet([&](const Response&) { isAnswered = true; }); });
        while (!isAnswered) step([&] { world.engine.Frame(0.0001); });
        mainThread.push_back(busy);
    }
    std::sort(mainThread.begin(), mainThread.end());
    state.counters["main_99%_ms"] = mainThread[mainThread.size() * 99 / 100];
}
BENCHMARK(CallGameServer)->Unit(benchmark::kMillisecond)->UseRealTime();

}  // namespace
