#pragma once
#include <gtest/gtest.h>
#include <unistd.h>

#include <filesystem>
#include <mutex>

#include "app/app_state.h"
#include "app/settings.h"
#include "engine/base/log.h"
#include "engine/base/virtual_device.h"
#include "storage/db_controller.h"
#include "tests/own_folder.h"

namespace game {

// A phone with an empty data folder of its own, on which a player is signed in.
class StorageFixture : public testing::Test {
  protected:
    StorageFixture() {
        device.facts.dataFolder = m_folder;
        Settings::Reset();
        SetKeys();
        Settings::Set("storage.keyRounds", "1");
        AppState::IsValidByLoginFlow = true;
        m_logWriter = engine::SetLogWriter([this](engine::LogKind, std::string_view text) {
            const std::scoped_lock lock(m_logMutex);
            log += text;
        });
    }
    ~StorageFixture() override {
        DBController::CloseAppConnection();
        DBController::DisposeUserConnection();
        FullSaveScope::Forget(PLAYER);
        FullSaveScope::SetSaveAll({});
        AppState::IsValidByLoginFlow = false;
        Settings::Reset();
        engine::SetLogWriter(m_logWriter);
    }

    static void SetKeys() {
        Settings::Set("storage.appKey", "804#[]?");
        Settings::Set("storage.playerKeyEnding", "27&(4!");
        Settings::Set("storage.developmentKey", "804");
    }

    static constexpr const char* PLAYER = "player-0001";
    engine::VirtualDevice device;
    engine::DeviceScope scope{device};
    std::string log;

  private:
    const OwnFolder m_own;
    const std::filesystem::path m_folder = m_own.path;
    std::mutex m_logMutex;
    engine::LogWriter m_logWriter;
};

}  // namespace game
