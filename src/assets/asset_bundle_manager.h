#pragma once
#include <filesystem>
#include <map>
#include <memory>
#include <string>
#include <string_view>
#include <vector>

#include "engine/base/result.h"
#include "engine/scene/component.h"

namespace engine {
class Bundle;
struct BundleManifest;
}  // namespace engine

namespace game {

struct LoadedAssetBundle {
    std::shared_ptr<engine::Bundle> m_AssetBundle;
    int m_ReferencedCount = 1;  // loads that nobody has taken back yet
};

// Loads the bundles that the app shipped with, each after those it depends on, and keeps them. As a component
// it finishes the loads that run beside the game.
class AssetBundleManager : public engine::Component {
  public:
    using BundleRef = std::shared_ptr<engine::Bundle>;

    // Reads the manifest. The first load does it by itself.
    static void Initialize();

    // Nothing when the file is missing or damaged, which is logged; the next call tries again.
    static BundleRef LoadAssetBundle(const std::string& assetBundleName,
                                     bool isLoadingAssetBundleManifest = false);
    static BundleRef LoadAssetBundle(const std::filesystem::path& inputPath,
                                     const std::string& assetBundleName,
                                     bool isLoadingAssetBundleManifest = false);
    static void LoadAssetBundleAsync(const std::string& assetBundleName,
                                     bool isLoadingAssetBundleManifest = false);
    static bool IsLoadingAssetBundle(const std::string& abName);
    static void UnloadAssetBundle(const std::string& assetBundleName);

    // The bundle, if everything it depends on is loaded as well.
    static LoadedAssetBundle* GetLoadedAssetBundle(const std::string& assetBundleName);
    static std::vector<std::string> GetAllLoadedAssetBundleNames();
    // What the packer knows of all bundles; nothing when the manifest can't be read.
    static const engine::BundleManifest* GetManifest();

    // Forgets everything, as if the app had just been started. For tests, which bring bundles of their own.
    static void Reset();

    void OnFrame() override;

  private:
    struct State;
    static State& GetState();

    static BundleRef LoadAssetBundleInternal(const std::filesystem::path& folder, const std::string& name);
    static bool LoadAssetBundleInternalAsync(const std::string& name);
    static const std::vector<std::string>* TakeNewDependencies(const std::string& name);
    static void UnloadAssetBundleInternal(const std::string& name);
};

}  // namespace game
