/*
 * Gives tests a virtual device whose built-in, data and cache folders lie in a temporary place,
 * and helpers that write bundles into them. The constructor empties the static caches, sets the
 * folders and writes an empty manifest, so a test adds just the bundles it is about.
 */
#pragma once
#include <filesystem>

#include "assets/asset_bundle_manager.h"
#include "assets/asset_bundles_utility.h"
#include "assets/asset_manager.h"
#include "assets/sprite_cache.h"
#include "engine/base/virtual_device.h"
#include "engine/files/bundle_manifest.h"
#include "engine/files/bundle_writer.h"
#include "engine/scene/engine.h"
#include "tests/own_folder.h"
#include "tests/picture_files.h"

namespace game {

// A phone with folders of its own, on which tests put the bundles that they need.
class BundlesTest : public testing::Test {
  protected:
    BundlesTest() {
        ForgetLoaded();
        device.facts.builtInFolder = root / "built-in";
        device.facts.dataFolder = root / "data";
        device.facts.cacheFolder = root / "cache";
        // Must come after the folders are set, because BuiltIn asks for the path of the current
        // device.
        WriteManifest({});
    }
    ~BundlesTest() override { ForgetLoaded(); }

    // Bundles, network bundles and sprites are kept in three separate static places. If one were
    // left out, a test could be given what an earlier one had loaded.
    static void ForgetLoaded() {
        AssetBundleManager::Reset();
        AssetManager::ForgetNetworkAssetBundles();
        SpriteCache::ForgetAllSprites();
    }

    static std::filesystem::path BuiltIn(const std::string& bundle) {
        return std::filesystem::path(AssetBundlesUtility::AssetBundleOutputPath_BuildIn()) / bundle;
    }

    static void WriteManifest(const engine::BundleManifest& manifest) {
        engine::BundleWriter writer;
        writer.Add("AssetBundleManifest", manifest.ToText());
        Save(writer, BuiltIn("Android.ab"));
    }

    struct Sheet {
        std::string name;
        std::vector<std::string> sprites;  // each 8 x 8 pixels large
    };
    static void WriteSheets(const std::filesystem::path& bundle, const std::vector<Sheet>& sheets) {
        engine::BundleWriter writer;
        for (const Sheet& sheet : sheets) {
            std::vector<engine::Sprite> sprites;
            // Every sprite covers the whole 8 x 8 picture, so those of one sheet overlap and
            // differ only by name.
            for (const std::string& name : sheet.sprites) sprites.push_back({name, nullptr, 0, 0, 8, 8, {}});
            writer.AddSheet(sheet.name, MakePng(8, 8), sprites);
        }
        Save(writer, bundle);
    }

    static void Save(const engine::BundleWriter& writer, const std::filesystem::path& file) {
        // The writer is given a folder that exists, as a fresh device has none of them yet.
        std::filesystem::create_directories(file.parent_path());
        ASSERT_TRUE(writer.Save(file));
    }

    engine::VirtualDevice device;
    engine::DeviceScope scope{device};
    engine::Engine engine;
    const OwnFolder own;
    const std::filesystem::path root = own.path;
};

}  // namespace game
