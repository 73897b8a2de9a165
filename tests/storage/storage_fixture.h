#pragma once
#include <gtest/gtest.h>
#include <unistd.h>

#include <filesystem>

#include "app/app_state.h"
#include "app/settings.h"
#include "engine/base/virtual_device.h"
#include "storage/db_controller.h"

namespace game {

// A phone with an empty data folder of its own, on which a player is signed in.
class StorageFixture : public testing::Test {
  protected:
    StorageFixture() {
        m_folder = std::filesystem::temp_directory_path() / ("storage_" + std::to_string(getpid()));
        std::filesystem::remove_all(m_folder);
        std::filesystem::create_directories(m_folder);
        device.facts.dataFolder = m_folder;
        Settings::Reset();
        Settings::Set("storage.appKey", "804#[]?");
        Settings::Set("storage.playerKeyEnding", "27&(4!");
        Settings::Set("storage.developmentKey", "804");
        Settings::Set("storage.keyRounds", "1");
        AppState::IsValidByLoginFlow = true;
    }
    ~StorageFixture() override {
        DBController::CloseAppConnection();
        DBController::DisposeUserConnection();
        DBController::ForgetSkippedDeletes(PLAYER);
        AppState::IsValidByLoginFlow = false;
        Settings::Reset();
        std::filesystem::remove_all(m_folder);
    }

    static constexpr const char* PLAYER = "player-0001";
    engine::VirtualDevice device;
    engine::DeviceScope scope{device};

  private:
    std::filesystem::path m_folder;
};

}  // namespace game
