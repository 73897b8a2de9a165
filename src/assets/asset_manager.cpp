/*
 * Sends each request for a packed file to the place that holds it. Built-in bundles go to
 * AssetBundleManager, which counts their loads and so needs a matching UnloadAssetBundle.
 * Downloaded bundles are opened here and kept in a cache of their own without counts, until
 * ForgetNetworkAssetBundles empties it.
 */
#include "assets/asset_manager.h"

#include "assets/asset_bundle_manager.h"
#include "assets/asset_bundles_utility.h"
#include "engine/base/device.h"
#include "engine/base/log.h"
#include "engine/base/static_state.h"
#include "engine/files/bundle.h"
#include "engine/files/whole_file.h"

namespace game {
namespace {

// Both kinds of downloaded bundle share this cache by name alone, so a name must not stand for two
// different files.
std::map<std::string, AssetManager::BundleRef>& Cache() {
    static std::map<std::string, AssetManager::BundleRef> s_cache;
    return s_cache;
}

// On Android, "ab_story.ab" of the silent download lies in
// "HotPatch_BlockedMode/Android/Silence/Android.ab/" below the data folder; the version -1 adds no
// folder.
std::filesystem::path GetDownloadedPath(PatchMode mode, const char* folder, const std::string& name) {
    const std::filesystem::path root = AssetBundlesUtility::GetHotPatchFolderPath_Output(mode, -1, true);
    return root / folder / AssetBundlesUtility::GetAssetBundleFolderName() / name;
}

const engine::StaticState s_assetManagerState(engine::StaticState::OfProcess,
                                              &AssetManager::ForgetNetworkAssetBundles);

}  // namespace

AssetManager::BundleRef AssetManager::LoadAssetBundleFromStreamingAssetsWithName(const std::string& name) {
    return AssetBundleManager::LoadAssetBundle(name, false);
}

void AssetManager::LoadAssetBundleFromStreamingAssetsWithNameAsync(const std::string& name) {
    AssetBundleManager::LoadAssetBundleAsync(name, false);
}

void AssetManager::UnloadAssetBundle(const std::string& name) { AssetBundleManager::UnloadAssetBundle(name); }

AssetManager::BundleRef AssetManager::LoadNetworkAssetBundles(const std::string& name) {
    const auto known = Cache().find(name);
    if (known != Cache().end()) return known->second;
    // A failed load is kept too, as an empty reference, so the file isn't opened again before the
    // cache is emptied.
    return Cache()[name] =
               LoadAssetBundleFromFile(GetDownloadedPath(PatchMode::BLOCKED, "AssetBundles", name));
}

AssetManager::BundleRef AssetManager::LoadNetworkSilenceAssetBundles(const std::string& name) {
    const auto known = Cache().find(name);
    if (known != Cache().end()) return known->second;
    const std::filesystem::path path = GetDownloadedPath(PatchMode::SILENCE, "Silence", name);
    std::error_code error;
    // A missing file is normal while the silent download is still to come, so nothing is logged or
    // cached. With the error code, a failed check counts as missing and doesn't throw.
    if (!std::filesystem::exists(path, error)) return nullptr;
    BundleRef bundle = LoadAssetBundleFromFile(path);
    if (bundle) Cache()[name] = bundle;  // a damaged one is downloaded again while the player plays
    return bundle;
}

// Bundles that callers still hold stay open; only the cache lets go of them.
void AssetManager::ForgetNetworkAssetBundles() { Cache().clear(); }

AssetManager::BundleRef AssetManager::LoadAssetBundleFromFile(const std::filesystem::path& path) {
    auto bundle = engine::Bundle::Open(path);
    if (bundle) return *bundle;
    engine::LogError(bundle.GetError().message);
    return nullptr;
}

engine::Result<std::string> AssetManager::LoadAssetFromResources(const std::string& path) {
    auto bytes = engine::ReadFile(engine::Device::Current().facts.builtInFolder / "Resources" / path);
    // The error names the resource as the caller asked for it, in place of the one from ReadFile.
    if (!bytes) return engine::Error{fmt::format("there is no resource {}", path)};
    return bytes;
}

}  // namespace game
