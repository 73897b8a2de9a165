#pragma once
#include <string>
#include <string_view>

#include "assets/patch_mode.h"
#include "engine/base/result.h"

namespace game {

// Where bundles lie: those the app shipped with, and those that patches brought.
class AssetBundlesUtility {
  public:
    // The platform's name in bundle paths; empty for a platform that has no bundles.
    static std::string GetPlatformName();
    static std::string GetPlatformNameForAssetBundles(std::string_view platform);
    // Names both the folder of a platform's bundles and the manifest bundle inside it.
    static std::string GetAssetBundleFolderName();
    // Empty for a mode that doesn't exist, as are the paths below.
    static std::string GetHotPatchFolderName(PatchMode mode);
    // The folder that a patch of this mode is written to. The running app asks with version -1 and the
    // persistent folder; a build machine asks for a folder beside the project.
    static std::string GetHotPatchFolderPath_Output(PatchMode mode, int version, bool persistentDataPath);
    static std::string GetHotPatchFolderPath_Input(PatchMode mode);
    static std::string GetLuaFolderPath_Output(PatchMode mode, int version, bool persistentDataPath);
    static std::string GetStreamingAssetsPath();
    static std::string AssetBundleOutputFolderRelativePath();
    static std::string AssetBundleOutputPath_BuildIn();
    // For a build machine: writes "meta.json" beside the files of a finished patch.
    static engine::Result<void> GenMeta(PatchMode mode, int version);
};

}  // namespace game
