/*
 * Gives a benchmark a signed-in user without going through a login, for as long as the object
 * lives. The constructor points the virtual device at its folders, resets the asset bundles and
 * config tables, and makes the user current; the destructor undoes this. User, tables and
 * connection are reached through static calls, so two such objects at a time would disturb each
 * other.
 */
#pragma once
#include <filesystem>

#include "app/app_state.h"
#include "app/message_center.h"
#include "app/settings.h"
#include "assets/asset_bundle_manager.h"
#include "engine/base/virtual_device.h"
#include "engine/scene/engine.h"
#include "player/user_context.h"
#include "player/user_model.h"
#include "storage/config_access.h"
#include "storage/db_controller.h"

namespace game {

// A player of level 40 with the game's own tables, on a virtual phone.
struct SignedInPlayer {
    SignedInPlayer() {
        device.facts.builtInFolder = CONTENT_FOLDER;
        device.facts.dataFolder = std::filesystem::temp_directory_path() / "player_bench";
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
    }
    ~SignedInPlayer() {
        AppState::SetCurrentUserContext(nullptr);
        AppState::IsValidByLoginFlow = false;
        // The connection is closed before the data folder is deleted below.
        DBController::DisposeUserConnection();
        AssetBundleManager::Reset();
        ConfigTables::SetReader({});
        std::filesystem::remove_all(device.facts.dataFolder);
    }

    // The scope refers to the device, so the device must be declared first; the engine, declared
    // last, is destroyed before both.
    engine::VirtualDevice device;
    engine::DeviceScope scope{device};
    engine::Engine engine;
};

}  // namespace game
