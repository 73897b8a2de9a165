// Quests hear everything that the player does, so they must cost next to nothing.
#include <benchmark/benchmark.h>

#include <filesystem>

#include "app/app_state.h"
#include "app/message_center.h"
#include "app/settings.h"
#include "assets/asset_bundle_manager.h"
#include "engine/base/virtual_device.h"
#include "engine/scene/engine.h"
#include "player/currency_type.h"
#include "player/user_context.h"
#include "player/user_model.h"
#include "proto/quests_config.pb.h"
#include "quests/quest_model.h"
#include "storage/config_access.h"
#include "storage/db_controller.h"
#include "storage/rows/activity_rows.h"
#include "storage/save_scope.h"

namespace {

using namespace game;

// A player with all quests that there are, some 150. Three of them count coins just now.
struct Player {
    Player() {
        device.facts.builtInFolder = CONTENT_FOLDER;
        device.facts.dataFolder = std::filesystem::temp_directory_path() / "quests_bench";
        std::filesystem::create_directories(device.facts.dataFolder);
        Settings::Set("storage.playerKeyEnding", "27&(4!");
        AppState::IsValidByLoginFlow = true;
        AssetBundleManager::Reset();
        ConfigTables::SetReader({});
        MessageCenter::Init();
        AppState::SetCurrentUserContext(std::make_unique<UserContext>("player"));
        auto user = std::make_unique<UserModel>("player", "");
        user->SetLevel(40);
        (void)AppState::CurrentUserContext()->Init(std::move(user));
        auto& held = AppState::CurrentUserContext()->model().QuestDictionary;
        for (const auto& row : GetAllConfigs<Torvane::Game::PBQuestConfig>())
            held[row.questconditiontype()][row.questid()] = std::make_shared<QuestModel>(row.questid());
    }
    ~Player() {
        AppState::SetCurrentUserContext(nullptr);
        AppState::IsValidByLoginFlow = false;
        DBController::DisposeUserConnection();
        AssetBundleManager::Reset();
        ConfigTables::SetReader({});
        std::filesystem::remove_all(device.facts.dataFolder);
    }

    engine::VirtualDevice device;
    engine::DeviceScope scope{device};
    engine::Engine engine;
};

// The limit: 20 microseconds, with the rows of the quests that it moves.
void SpendACoin(benchmark::State& state) {
    const Player player;
    const SaveScope action("player");
    for (auto _ : state)
        MessageCenter::SendMessage(TypableMessage(MessageType::Model_CurrencyChanged)
                                       .Add("int", int32_t(CurrencyType::COIN))
                                       .Add("spent", CustomDouble(1)));
    const auto* quests =
        AppState::CurrentUserContext()->model().QuestDictionary.Find(QuestCondition::SPEND_COIN);
    const auto rows = DBController::QueryAll<DBQuestModel>("player");
    if (!quests || !rows || rows->size() < 3) state.SkipWithError("nothing was counted");
}
BENCHMARK(SpendACoin)->Unit(benchmark::kMicrosecond)->Iterations(250);

}  // namespace
