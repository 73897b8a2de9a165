/*
 * Runs the bundle manager on a virtual device whose built-in folder holds real zip bundles and a
 * manifest by which ab_ui.ab needs ab_startup.ab and ab_shader.ab. The fixture writes these files
 * before each of its tests; the tests load and unload bundles, then read the reference counts back
 * through CountOf. What the manager has loaded is static and outlives a test, so it is reset
 * before and after each one. The last test needs no fixture and checks how an asset path leads to
 * a bundle name.
 */
#include "assets/asset_bundle_manager.h"

#include <zip.h>

#include <filesystem>
#include <fstream>

#include "assets/asset_bundle_config_map.h"
#include "assets/asset_bundles_utility.h"
#include "assets/asset_manager.h"
#include "engine/base/log.h"
#include "engine/base/virtual_device.h"
#include "engine/files/bundle.h"
#include "engine/files/bundle_manifest.h"
#include "engine/scene/engine.h"
#include "tests/own_folder.h"
#include "tests/run_until.h"

namespace game {
namespace {

using testing::ElementsAre;
namespace fs = std::filesystem;

// The zip gets one entry, named by asset. With 0 as its last argument, zip_source_buffer doesn't
// take over the text, which must therefore stay alive until zip_close, where libzip really writes
// the archive. ASSERT_EQ needs a function that returns void, and on failure it leaves only this
// function, not the test that called it.
void WriteBundle(const fs::path& file, const std::string& asset, const std::string& text) {
    fs::create_directories(file.parent_path());
    zip_t* zip = zip_open(file.c_str(), ZIP_CREATE | ZIP_TRUNCATE, nullptr);
    zip_file_add(zip, asset.c_str(), zip_source_buffer(zip, text.data(), text.size(), 0), 0);
    ASSERT_EQ(zip_close(zip), 0);
}

class AssetBundleManagerTest : public testing::Test {
  protected:
    void SetUp() override {
        AssetBundleManager::Reset();
        device.facts.builtInFolder = root / "built-in";
        device.facts.dataFolder = root / "data";
        // Asked for only after the folders are set, since the path depends on the current device.
        const fs::path folder = AssetBundlesUtility::AssetBundleOutputPath_BuildIn();
        engine::BundleManifest manifest;
        manifest.dependencies["ab_ui.ab"] = {"ab_startup.ab", "ab_shader.ab"};
        // The manifest is itself a bundle, with its text in an entry that the manager looks up by
        // this name.
        WriteBundle(folder / "Android.ab", "AssetBundleManifest", manifest.ToText());
        for (const char* name : {"ab_ui.ab", "ab_startup.ab", "ab_shader.ab"})
            WriteBundle(folder / name, "a.txt", name);
    }
    void TearDown() override { AssetBundleManager::Reset(); }
    // A bundle that isn't loaded has no record and counts as 0.
    int CountOf(const std::string& name) {
        const auto* loaded = AssetBundleManager::GetLoadedAssetBundle(name);
        return loaded ? loaded->m_ReferencedCount : 0;
    }

    engine::VirtualDevice device;
    // Members are destroyed in reverse order, so the device outlives both the scope that refers to
    // it and the engine.
    engine::DeviceScope scope{device};
    engine::Engine engine;
    const OwnFolder own;
    const fs::path root = own.path;
};

TEST_F(AssetBundleManagerTest, CountsLoadsAndLoadsDependenciesOnce) {
    const auto first = AssetManager::LoadAssetBundleFromStreamingAssetsWithName("ab_ui.ab");
    ASSERT_TRUE(first);
    EXPECT_EQ(AssetManager::LoadAssetBundleFromStreamingAssetsWithName("ab_ui.ab"), first);
    EXPECT_EQ(CountOf("ab_ui.ab"), 2);
    // The second load raised only the count of ab_ui.ab itself, from 1 to 2; its dependencies were
    // counted once, by the first.
    EXPECT_EQ(CountOf("ab_startup.ab"), 1);

    AssetBundleManager::UnloadAssetBundle("ab_ui.ab");
    EXPECT_EQ(CountOf("ab_ui.ab"), 1) << "somebody still has it, with what it needs";
    AssetBundleManager::UnloadAssetBundle("ab_ui.ab");
    // The count went 2, 1, 0, and with the last unload the dependencies went too. The manifest's
    // bundle stays loaded.
    EXPECT_THAT(AssetBundleManager::GetAllLoadedAssetBundleNames(), testing::ElementsAre("Android.ab"));

    AssetManager::LoadAssetBundleFromStreamingAssetsWithName("ab_ui.ab");
    // Nobody unloads ab_ui.ab here, yet it must no longer be handed out, because one of its
    // dependencies is missing.
    AssetBundleManager::UnloadAssetBundle("ab_startup.ab");
    EXPECT_EQ(AssetBundleManager::GetLoadedAssetBundle("ab_ui.ab"), nullptr) << "something it needs has gone";
}

TEST_F(AssetBundleManagerTest, LoadsBesideTheGame) {
    AssetBundleManager::LoadAssetBundleAsync("ab_ui.ab");
    EXPECT_TRUE(AssetBundleManager::IsLoadingAssetBundle("ab_ui.ab"));
    RunUntil([this] { return CountOf("ab_ui.ab") > 0; });
    EXPECT_EQ(CountOf("ab_ui.ab"), 1);
    EXPECT_EQ(CountOf("ab_shader.ab"), 1);
}

TEST_F(AssetBundleManagerTest, MissingBundleIsTriedAgain) {
    const auto previous = engine::SetLogWriter([](engine::LogKind, std::string_view) {});
    EXPECT_EQ(AssetManager::LoadAssetBundleFromStreamingAssetsWithName("ab_rune.ab"), nullptr);
    // The file appears only after a load has failed, so a remembered failure would show here.
    WriteBundle(fs::path(AssetBundlesUtility::AssetBundleOutputPath_BuildIn()) / "ab_rune.ab", "a.txt",
                "late");
    EXPECT_NE(AssetManager::LoadAssetBundleFromStreamingAssetsWithName("ab_rune.ab"), nullptr);

    // A downloaded bundle goes through three states: no file, a file that is no zip, and a good
    // one written over it.
    EXPECT_EQ(AssetManager::LoadNetworkSilenceAssetBundles("ab_story.ab"), nullptr);
    const fs::path story = root / "data/HotPatch_BlockedMode/Android/Silence/Android.ab/ab_story.ab";
    fs::create_directories(story.parent_path());
    std::ofstream(story) << "damaged";
    EXPECT_EQ(AssetManager::LoadNetworkSilenceAssetBundles("ab_story.ab"), nullptr);
    WriteBundle(story, "a.txt", "story");
    EXPECT_NE(AssetManager::LoadNetworkSilenceAssetBundles("ab_story.ab"), nullptr);
    engine::SetLogWriter(previous);
}

TEST(AssetBundleConfigMap, KnowsTheBundleOfEachPage) {
    const std::string root = "Assets/_MarchlitQuest/Res/AssetBundles_BuildIn/";
    // The last two paths aren't known to the map, one with its folder in lower case and one
    // without its ending, and both fall back to ab_startup.ab.
    const std::pair<const char*, const char*> cases[] = {
        {"ab_ui/Heros/HeroDetialsPage.prefab", "ab_ui.ab"},
        {"ab_battle/sweep/SweepPage.prefab", "ab_battle.ab"},
        {"ab_loading/Loading/LoadingPage.prefab", "ab_loading.ab"},
        {"ab_startup/TinyTipsPage.prefab", "ab_startup.ab"},
        {"ab_ui/heros/HeroPage.prefab", "ab_startup.ab"},
        {"ab_ui/Heros/HeroPage", "ab_startup.ab"},
    };
    for (const auto& [path, bundle] : cases)
        EXPECT_EQ(AssetBundleConfigMap::GetAssetBundleNameOfAsset(root + path), bundle) << path;
}

}  // namespace
}  // namespace game
