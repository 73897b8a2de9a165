#pragma once
#include "app/localization_service.h"
#include "assets/asset_bundle_manager.h"
#include "engine/base/virtual_device.h"
#include "engine/scene/engine.h"
#include "storage/config_tables.h"

namespace game {

// Lets a test read the game's own tables and texts, as they are packed.
class PackedContent : public testing::Test {
  protected:
    PackedContent() {
        device.facts.builtInFolder = CONTENT_FOLDER;
        ReadAnew();
    }
    ~PackedContent() override {
        device.facts.builtInFolder.clear();
        ReadAnew();
    }
    static void ExpectText(const std::string& key) {
        EXPECT_NE(LocalizationService::Instance().Get(key, ""), "") << key;
    }

    engine::VirtualDevice device;
    engine::DeviceScope scope{device};
    engine::Engine engine;

  private:
    static void ReadAnew() {
        AssetBundleManager::Reset();
        ConfigTables::SetReader({});
        LocalizationService::Instance().ReadFiles();
    }
};

}  // namespace game
