// A player goes to all places of the game, and comes home in between. For each place: the longest frame as it
// opens for the first time, by the clock and by its own thread's work, and how much memory the game holds
// then. To be run alone: what others have shown needn't be decoded again.
#include <benchmark/benchmark.h>
#include <unistd.h>

#include <cstdio>
#include <fstream>
#include <functional>
#include <set>

#include "bench/started_app.h"
#include "console/shell_parser.h"
#include "engine/draw/picture_room.h"
#include "engine/input/pointer.h"
#include "engine/scene/node.h"
#include "home/door.h"
#include "ui/base_page.h"

namespace {

using namespace game;

double GetResidentMegabytes() {
    size_t total = 0, resident = 0;
    std::ifstream("/proc/self/statm") >> total >> resident;
    return double(resident * size_t(sysconf(_SC_PAGESIZE))) / (1 << 20);
}

void TapBar(const char* button) {
    const engine::Node* bar = PageManager::GetPage(PagePaths::CommonUI)->root()->Find("bottombar");
    if (engine::Node* node = bar ? bar->Find(button) : nullptr) engine::PointerInput::Click(*node);
}

struct Visit {
    const char* name;
    std::function<void()> enter;
    std::function<void()> leave = [] {};
};

Visit Through(const char* name, Place place) {
    return {name, [place] { Door::Enter(place); }};
}

const Visit VISITS[] = {
    Through("heroes", Place::Heroes),       Through("quests", Place::Quests),
    Through("guild", Place::Guild),         Through("market", Place::Market),
    Through("pets", Place::Pets),           Through("mail", Place::Mail),
    Through("pass", Place::Pass),           Through("book", Place::Book),
    Through("mine", Place::RuneMine),       Through("tournament", Place::Tournament),
    Through("events", Place::Events),       Through("luck", Place::FruitMachine),
    Through("health", Place::HealthMap),    Through("history", Place::StepHistory),
    Through("body", Place::StepsAndBody),   Through("settings", Place::Settings),
    Through("gifts", Place::NewcomerGifts), Through("bag", Place::GearBag),
    Through("runes", Place::RuneBag),       {"map", [] { TapBar("button_3"); }, [] { TapBar("button_2"); }},
};

std::set<std::string> ListOpenPages() {
    std::set<std::string> open;
    for (const PageMeta& page : PageManager::openedPages()) open.insert(page.pageSpecialPath);
    return open;
}

void CloseAllBut(const std::set<std::string>& staying) {
    for (const std::string& page : ListOpenPages())
        if (!staying.contains(page)) PageManager::ClosePage(page);
}

// A player who has come so far that all places are open.
bool PrepareHome(StartedApp& app) {
    if (!app.GoHome()) return false;
    for (const char* line : {"stage -id:10101 -star:3", "stage -id:10310 -star:3", "stage -id:11010 -star:3",
                             "exp -c:2500000", "money -a:earn -id:1 -c:50000"})
        ShellParser::Run(line);
    app.RunFor(2);
    for (int i = 0; i < 10; ++i) {  // greetings come one after the other
        CloseAllBut({PagePaths::HomeMap, PagePaths::HomeUI, PagePaths::CommonUI});
        app.RunFor(0.2);
    }
    return true;
}

void VisitAllPlaces(benchmark::State& state) {
    StartedApp app;
    for (auto _ : state) {
        if (!PrepareHome(app)) return state.SkipWithError("he never came home");
        const std::set<std::string> home = ListOpenPages();
        std::printf("%-12s %31.0f MB\n", "home", GetResidentMegabytes());
        for (const Visit& visit : VISITS) {
            app.mostWork = 0;
            visit.enter();
            const double longest = app.RunFor(1);
            std::printf("%-12s %4.0f ms, of them work %4.0f, %4.0f MB\n", visit.name, longest * 1000,
                        app.mostWork * 1000, GetResidentMegabytes());
            visit.leave();
            CloseAllBut(home);
            app.RunFor(0.5);
        }
    }
    state.counters["memory_mb"] = GetResidentMegabytes();
    engine::PictureRoom::MakeRoom(0);
    state.counters["in_background_mb"] = GetResidentMegabytes();
}
BENCHMARK(VisitAllPlaces)->Unit(benchmark::kMillisecond)->UseRealTime()->Iterations(1);

}  // namespace
