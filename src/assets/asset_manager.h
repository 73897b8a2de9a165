#pragma once
#include <filesystem>
#include <memory>
#include <string>

#include "engine/base/result.h"

namespace engine {
class Bundle;
}

namespace game {

// The front door to every packed file: built-in bundles, downloaded ones, and single files of the resource
// store.
class AssetManager {
  public:
    using BundleRef = std::shared_ptr<engine::Bundle>;

    static BundleRef LoadAssetBundleFromStreamingAssetsWithName(const std::string& assetBundleName);
    static void LoadAssetBundleFromStreamingAssetsWithNameAsync(const std::string& assetBundleName);
    static void UnloadAssetBundle(const std::string& assetBundleName);

    // Downloaded bundles, kept once loaded. A silently downloaded one that isn't there yet is looked for
    // again.
    static BundleRef LoadNetworkAssetBundles(const std::string& assetBundleName);
    static BundleRef LoadNetworkSilenceAssetBundles(const std::string& assetBundleName);

    static BundleRef LoadAssetBundleFromFile(const std::filesystem::path& path);

    // A file of the built-in resource store, such as "Localization/English/app.csv".
    static engine::Result<std::string> LoadAssetFromResources(const std::string& path);

    // As if nothing had been downloaded yet. For tests.
    static void ForgetNetworkAssetBundles();
};

}  // namespace game
