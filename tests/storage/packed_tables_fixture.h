#pragma once
#include <gtest/gtest.h>

#include "assets/asset_bundle_manager.h"
#include "engine/base/virtual_device.h"
#include "engine/scene/engine.h"
#include "storage/config_tables.h"

namespace game {

// The tables that the app ships with, read the way the game reads them.
class PackedTablesTest : public testing::Test {
  protected:
    void SetUp() override {
        device.facts.builtInFolder = CONTENT_FOLDER;
        AssetBundleManager::Reset();
        ConfigTables::SetReader({});
    }
    void TearDown() override {
        AssetBundleManager::Reset();
        ConfigTables::SetReader({});
    }

    engine::VirtualDevice device;
    engine::DeviceScope scope{device};
    engine::Engine engine;
};

}  // namespace game
