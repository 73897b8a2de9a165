/*
 * Builds the folder and file names under which bundles, scripts and patches are stored, from the
 * patch mode and the facts of the current device. The packing side and the running app both take
 * their paths from here, so a changed name must be changed for both at once. Apart from GenMeta,
 * which writes a file, the functions only put text together and don't check that a folder exists.
 */
#include "assets/asset_bundles_utility.h"

#include <filesystem>

#include "assets/hot_patch_manager.h"
#include "engine/base/device.h"
#include "engine/files/whole_file.h"

namespace game {
namespace {

using Path = std::filesystem::path;

constexpr const char* PROJECT_RESOURCES = "Assets/_MarchlitQuest/Res/";

const engine::DeviceFacts& Facts() { return engine::Device::Current().facts; }

// Works on the text of the path, so the folder needn't exist yet; it also resolves the "../.."
// that GetHotPatchFolderPath_Output puts in.
std::string Absolute(const Path& path) {
    return std::filesystem::absolute(path).lexically_normal().generic_string();
}

}  // namespace

std::string AssetBundlesUtility::GetPlatformName() {
    return GetPlatformNameForAssetBundles(Facts().platform);
}

// The result becomes part of stored names: "macOS" turns into "OSX", so its manifest bundle is
// "OSX.ab".
std::string AssetBundlesUtility::GetPlatformNameForAssetBundles(std::string_view platform) {
    if (platform == "Android" || platform == "iOS") return std::string(platform);
    if (platform == "macOS") return "OSX";
    if (platform == "Windows") return "Win";
    return "";
}

std::string AssetBundlesUtility::GetAssetBundleFolderName() { return GetPlatformName() + ".ab"; }

std::string AssetBundlesUtility::GetHotPatchFolderName(PatchMode mode) {
    switch (mode) {
        case PatchMode::HOTFIX:
            return "HotPatch_HotFixMode";
        // Both modes share one folder and therefore one meta file; AssetManager tells their
        // bundles apart by a subfolder.
        case PatchMode::BLOCKED:
        case PatchMode::SILENCE:
            return "HotPatch_BlockedMode";
        case PatchMode::BUILDIN:
            return "AssetBundles_BuildIn";
    }
    // Reached by a value that none of the cases names.
    return "";
}

std::string AssetBundlesUtility::GetHotPatchFolderPath_Output(PatchMode mode, int version,
                                                              bool persistentDataPath) {
    const std::string folder = GetHotPatchFolderName(mode);
    if (folder.empty()) return "";
    // The shipped bundles have one fixed place, so version and persistentDataPath don't count
    // here.
    if (mode == PatchMode::BUILDIN)
        return Absolute(Facts().builtInFolder / folder / GetAssetBundleFolderName());
    Path path = persistentDataPath ? Facts().dataFolder : Facts().dataFolder / "../..";
    path /= folder;
    // Versions below 1 add no folder. On Android, HOTFIX with version 3 ends in
    // "HotPatch_HotFixMode/3/Android", with -1 in "HotPatch_HotFixMode/Android".
    if (version >= 1) path /= std::to_string(version);
    return Absolute(path / GetPlatformName());
}

std::string AssetBundlesUtility::GetHotPatchFolderPath_Input(PatchMode mode) {
    return PROJECT_RESOURCES + GetHotPatchFolderName(mode);
}

std::string AssetBundlesUtility::GetLuaFolderPath_Output(PatchMode mode, int, bool) {
    const std::string folder = GetHotPatchFolderName(mode);
    if (folder.empty()) return "";
    if (mode == PatchMode::BUILDIN) return (Facts().builtInFolder / "Lua/").generic_string();
    return (Facts().dataFolder / folder / GetPlatformName() / "Lua/").generic_string();
}

std::string AssetBundlesUtility::GetStreamingAssetsPath() {
    const std::string folder = Facts().builtInFolder.generic_string();
    const bool isPhone = Facts().platform == "Android" || Facts().platform == "iOS";
    return isPhone ? folder : "file://" + folder;
}

std::string AssetBundlesUtility::AssetBundleOutputFolderRelativePath() {
    return GetHotPatchFolderName(PatchMode::BUILDIN) + "/" + GetAssetBundleFolderName();
}

std::string AssetBundlesUtility::AssetBundleOutputPath_BuildIn() {
    return (Facts().builtInFolder / AssetBundleOutputFolderRelativePath()).generic_string();
}

engine::Result<void> AssetBundlesUtility::GenMeta(PatchMode mode, int version) {
    const Path root = GetHotPatchFolderPath_Output(mode, version, false);
    // The folder is searched before the write begins, so a newly created "meta.json" isn't listed
    // in itself.
    return engine::WriteFile(root / "meta.json",
                             HotPatchManager::GetPatchMetaAtRoot(root, version, mode).ToJson());
}

}  // namespace game
