// Players open the hero pages more often than any others. Measured to the end of the frame in which the page
// stands there, without the painting of its pixels.
#include <benchmark/benchmark.h>

#include <filesystem>

#include "app/app_state.h"
#include "app/guid.h"
#include "app/localization_service.h"
#include "app/message_center.h"
#include "app/settings.h"
#include "assets/asset_bundle_manager.h"
#include "assets/packed_assets.h"
#include "assets/sprite_cache.h"
#include "engine/base/virtual_device.h"
#include "engine/draw/painter.h"
#include "engine/input/pointer.h"
#include "engine/scene/engine.h"
#include "engine/scene/node.h"
#include "engine/scene/scene.h"
#include "engine/ui/scene_view.h"
#include "heroes/hero_controller.h"
#include "heroes/hero_model.h"
#include "heroes/page_paths.h"
#include "home/door.h"
#include "player/user_context.h"
#include "player/user_model.h"
#include "proto/heroes_config.pb.h"
#include "storage/config_access.h"
#include "storage/db_controller.h"
#include "ui/base_page.h"
#include "ui/page_manager.h"
#include "ui/page_paths.h"
#include "ui/ui_session.h"

namespace {

using namespace game;

// A player with 60 heroes.
struct Player {
    // The members already exist here, so the scope is active and the device is known to all that
    // follows. Its folders are set first, before anything reads from them or writes to them.
    Player() {
        device.facts.builtInFolder = CONTENT_FOLDER;
        device.facts.dataFolder = std::filesystem::temp_directory_path() / "hero_pages_bench";
        std::filesystem::create_directories(device.facts.dataFolder);
        Settings::Set("storage.playerKeyEnding", "27&(4!");
        AppState::IsValidByLoginFlow = true;
        // These caches and readers belong to the whole program, not to this player, so they are
        // cleared both here and in the destructor.
        AssetBundleManager::Reset();
        SpriteCache::ForgetAllSprites();
        ConfigTables::SetReader({});
        MessageCenter::Init();
        PackedAssets::CacheAllSheets();
        engine.SetAssets(&assets);
        LocalizationService::Instance().ReadFiles();
        PageManager::Init();
        engine.GetDrawStage().Add([this] { view.Draw(*painter); });
        // The context must be the current one before the next line can reach it and give it a
        // model.
        AppState::SetCurrentUserContext(std::make_unique<UserContext>("player"));
        (void)AppState::CurrentUserContext()->Init(std::make_unique<UserModel>("player", ""));
        game::player<UiSession>();
        auto& heroes = AppState::CurrentUserContext()->model().OwnedHeros;
        // Goes through the table again and again until there are 60 heroes: with 25 rows, the
        // third pass stops after 10. The inner check stops it in the middle of a pass. The table
        // needs at least one row, or the loop wouldn't end.
        while (heroes.size() < 60)
            for (const auto& row : GetAllConfigs<Torvane::Game::PBHeroConfig>())
                if (heroes.size() < 60) heroes.push_back(std::make_shared<HeroModel>(NewGuid(), row));
    }
    // The order matters: pages close and get one more frame while their player still exists, then
    // the player goes, then the connection to the database, and only then the folder.
    ~Player() {
        PageManager::CloseAllPage();
        engine.Frame(0.02);
        AppState::SetCurrentUserContext(nullptr);
        AppState::IsValidByLoginFlow = false;
        DBController::DisposeUserConnection();
        AssetBundleManager::Reset();
        SpriteCache::ForgetAllSprites();
        ConfigTables::SetReader({});
        std::filesystem::remove_all(device.facts.dataFolder);
    }

    // Gives null when the page doesn't stand there after one frame, so callers must check or rely
    // on it.
    engine::Node* Open() {
        Door::Enter(Place::Heroes);
        engine.Frame(0.02);
        BasePage* page = PageManager::GetPage(PagePaths::HeroDetail);
        return page ? page->root() : nullptr;
    }
    // A path that leads nowhere is passed over and the frame still runs, so a renamed button shows
    // as a very short time and not as an error.
    void Tap(const engine::Node& page, const char* path) {
        if (engine::Node* button = page.Find(path)) engine::PointerInput::Click(*button);
        engine.Frame(0.02);
    }

    // The engine comes after the device and its scope, and the view after the engine whose scene
    // it takes. They are destroyed the other way round.
    engine::VirtualDevice device;
    engine::DeviceScope scope{device};
    engine::Engine engine;
    PackedAssets assets;
    std::unique_ptr<engine::Painter> painter = engine::Painter::ForMeasuring(750, 1334);
    engine::SceneView view{engine.GetScene()};
};

// The limit: 20 milliseconds when the page was made in advance, as at the start of the game.
void OpenAHeroesPage(benchmark::State& state) {
    Player player;
    // 1 for a page made in advance and 0 for one made while the clock runs, from the two Arg calls
    // below.
    const bool isMadeInAdvance = state.range(0);
    for (auto _ : state) {
        state.PauseTiming();
        PageManager::ClosePage(PagePaths::HeroDetail);
        // Lets the closing take effect before the page is made again or opened.
        player.engine.Frame(0.02);
        // Made while the clock stands, so only the opening is measured.
        if (isMadeInAdvance) PageManager::SyncPreloadPage(PagePaths::HeroDetail);
        state.ResumeTiming();
        if (!player.Open()) state.SkipWithError("it didn't open");
    }
}
BENCHMARK(OpenAHeroesPage)->Arg(1)->Arg(0)->Unit(benchmark::kMillisecond);

// The limit: 8 milliseconds.
void GoToTheNextHero(benchmark::State& state) {
    Player player;
    const engine::Node* page = player.Open();
    // Goes right and then back left, so the benchmark swings between two neighbours, however many
    // iterations there are.
    for (bool isForward = true; auto _ : state) {
        player.Tap(*page, isForward ? "content/rightButton" : "content/leftButton");
        isForward = !isForward;
    }
}
BENCHMARK(GoToTheNextHero)->Unit(benchmark::kMillisecond);

// The limit: 8 milliseconds. From the first tab to another one and back.
void ChooseAnotherTab(benchmark::State& state) {
    Player player;
    const engine::Node* page = player.Open();
    // Each item's name ends in its number: the argument picks 2 to 5, and the first tab is always
    // 1.
    const std::string tabs = "content/tabview/TabBarViewController/TabBar/item_";
    const std::string other = tabs + std::to_string(state.range(0)), first = tabs + "1";
    // Tells whether the other tab is showing. Each iteration makes one change, so the average
    // covers the way there and the way back.
    for (bool isThere = false; auto _ : state) {
        player.Tap(*page, (isThere ? first : other).c_str());
        isThere = !isThere;
    }
}
BENCHMARK(ChooseAnotherTab)->DenseRange(2, 5)->Unit(benchmark::kMillisecond);

// The limit: 10 milliseconds.
void ListSixtyHeroes(benchmark::State& state) {
    Player player;
    const engine::Node* page = player.Open();
    for (auto _ : state) {
        player.Tap(*page, "content/selectHeroButton");
        state.PauseTiming();
        // The list must be gone before the next tap, or that tap would find it already open.
        // Closing it and the frame that follows aren't measured.
        PageManager::ClosePage(PagePaths::Alert);
        player.engine.Frame(0.02);
        state.ResumeTiming();
    }
}
BENCHMARK(ListSixtyHeroes)->Unit(benchmark::kMillisecond);

}  // namespace
