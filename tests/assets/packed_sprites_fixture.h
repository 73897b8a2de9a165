#pragma once
#include <set>

#include "assets/asset_bundle_manager.h"
#include "assets/asset_manager.h"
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
        const engine::BundleManifest* manifest = AssetBundleManager::GetManifest();
        ASSERT_TRUE(manifest) << "pack the content first";
        std::set<std::pair<std::string, std::string>> sheets;
        for (const auto& [sprite, place] : manifest->sprites) sheets.emplace(place.bundle, place.sheet);
        for (const auto& [bundle, sheet] : sheets)
            SpriteCache::CacheSpritesInSheet(
                *AssetManager::LoadAssetBundleFromStreamingAssetsWithName(bundle), sheet);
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
