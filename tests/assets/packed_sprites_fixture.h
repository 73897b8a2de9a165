#pragma once
#include "app/localization_service.h"
#include "assets/asset_bundle_manager.h"
#include "assets/packed_assets.h"
#include "assets/sprite_cache.h"
#include "engine/base/virtual_device.h"
#include "engine/files/bundle_manifest.h"
#include "engine/scene/engine.h"

namespace game {

// The game's own art, with every sheet cached that ships with the app, as after the start-up.
class PackedSpritesTest : public testing::Test {
  protected:
    PackedSpritesTest() {
        Forget();
        device.facts.builtInFolder = CONTENT_FOLDER;
    }
    ~PackedSpritesTest() override { Forget(); }

    void SetUp() override {
        ASSERT_TRUE(AssetBundleManager::GetManifest()) << "pack the content first";
        PackedAssets::CacheAllSheets();
    }
    // Other tests expect the keys themselves.
    void ForgetTexts() {
        device.facts.builtInFolder.clear();
        LocalizationService::Instance().ReadFiles();
    }
    static void Forget() {
        AssetBundleManager::Reset();
        SpriteCache::ForgetAllSprites();
    }

    engine::VirtualDevice device;
    engine::DeviceScope scope{device};
    engine::Engine engine;
};

}  // namespace game
