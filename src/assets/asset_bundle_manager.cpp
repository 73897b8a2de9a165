/*
 * Keeps one table of open bundles for the whole process, with a reference count for each. A direct
 * load reads the manifest on first need, then opens the dependencies and the bundle at once. An
 * asynchronous load only queues requests; OnFrame of a host component moves the finished ones into
 * the table, so their results show up only while frames run. Both ways share the counts and the
 * record of dependencies, which UnloadAssetBundle uses to give everything back. The state has no
 * lock, so callers belong on the thread that runs OnFrame.
 */
#include "assets/asset_bundle_manager.h"

#include "assets/asset_bundles_utility.h"
#include "engine/base/beside.h"
#include "engine/base/log.h"
#include "engine/base/static_state.h"
#include "engine/files/bundle.h"
#include "engine/files/bundle_manifest.h"
#include "engine/scene/node.h"

namespace game {
namespace {

constexpr const char* MANIFEST_ASSET = "AssetBundleManifest";
constexpr const char* HOST_NAME = "AssetBundleManager";

}  // namespace

struct AssetBundleManager::State {
    // Empty until Initialize has read the manifest successfully.
    std::unique_ptr<engine::BundleManifest> m_AssetBundleManifest;
    std::map<std::string, LoadedAssetBundle> m_LoadedAssetBundles;
    std::map<std::string, std::vector<std::string>> m_Dependencies;  // of the bundles that have any
    // Keyed by name, so a bundle has at most one load on its way.
    std::map<std::string, engine::Beside<engine::Result<BundleRef>>> m_LoadingRequests;
    engine::Ref<AssetBundleManager> host;
};

// A static inside the function is built on first use, so it is ready even for code that runs while
// other static objects are being set up.
AssetBundleManager::State& AssetBundleManager::GetState() {
    static State s_state;
    return s_state;
}

const engine::StaticState s_assetBundleManagerState(engine::StaticState::OfProcess,
                                                    &AssetBundleManager::Reset);

// Assigning a fresh State replaces every field at once, so a new field needs no line of its own
// here.
void AssetBundleManager::Reset() { GetState() = State(); }

void AssetBundleManager::Initialize() {
    State& state = GetState();
    if (!state.host) {
        engine::Node* host = engine::Node::Create(HOST_NAME);
        host->KeepAcrossScenes();
        state.host = host->Add<AssetBundleManager>();
    }
    // The true matters: a load that asked for the manifest would call Initialize again, without
    // end.
    const BundleRef bundle = LoadAssetBundle(AssetBundlesUtility::GetAssetBundleFolderName(), true);
    if (!bundle) return;
    const auto text = bundle->Read(MANIFEST_ASSET);
    // A failed read and a failed parse end up in the same Result, so one check below logs either.
    auto manifest = text ? engine::BundleManifest::FromText(*text) : text.GetError();
    if (!manifest) return engine::LogError(manifest.GetError().message);
    state.m_AssetBundleManifest = std::make_unique<engine::BundleManifest>(std::move(*manifest));
}

const engine::BundleManifest* AssetBundleManager::GetManifest() {
    // A failed Initialize leaves the pointer empty, so the next call tries again.
    if (!GetState().m_AssetBundleManifest) Initialize();
    return GetState().m_AssetBundleManifest.get();
}

AssetBundleManager::BundleRef AssetBundleManager::LoadAssetBundle(const std::string& name, bool isManifest) {
    return LoadAssetBundle(AssetBundlesUtility::AssetBundleOutputPath_BuildIn(), name, isManifest);
}

AssetBundleManager::BundleRef AssetBundleManager::LoadAssetBundle(const std::filesystem::path& inputPath,
                                                                  const std::string& name, bool isManifest) {
    if (!isManifest) {
        GetManifest();
        if (const auto* dependencies = TakeNewDependencies(name))
            for (const std::string& dependency : *dependencies)
                LoadAssetBundleInternal(inputPath, dependency);
    }
    return LoadAssetBundleInternal(inputPath, name);
}

// A bundle's dependencies are loaded, and counted, once for all its loads: nothing when that has been done.
const std::vector<std::string>* AssetBundleManager::TakeNewDependencies(const std::string& name) {
    State& state = GetState();
    if (!state.m_AssetBundleManifest) {
        engine::LogError("Please initialize AssetBundleManifest by calling AssetBundleManager.Initialize()");
        return nullptr;
    }
    const auto listed = state.m_AssetBundleManifest->dependencies.find(name);
    if (listed == state.m_AssetBundleManifest->dependencies.end() || listed->second.empty()) return nullptr;
    // emplace leaves an existing record alone and reports it as not new, which is how later loads
    // skip the dependencies. The returned pointer stays valid while other bundles are recorded,
    // because a map doesn't move its entries.
    const auto [recorded, isNew] = state.m_Dependencies.emplace(name, listed->second);
    return isNew ? &recorded->second : nullptr;
}

AssetBundleManager::BundleRef AssetBundleManager::LoadAssetBundleInternal(const std::filesystem::path& folder,
                                                                          const std::string& name) {
    auto& loaded = GetState().m_LoadedAssetBundles;
    // The name alone is the key, so the folder only matters when the bundle isn't loaded yet.
    if (const auto known = loaded.find(name); known != loaded.end()) {
        ++known->second.m_ReferencedCount;
        return known->second.m_AssetBundle;
    }
    auto bundle = engine::Bundle::Open(folder / name);
    if (!bundle) {
        engine::LogError(bundle.GetError().message);
        return nullptr;
    }
    // The new entry's count starts at 1, which stands for this load.
    loaded[name] = {*bundle};
    return *bundle;
}

void AssetBundleManager::LoadAssetBundleAsync(const std::string& name, bool isManifest) {
    // Besides reading the manifest, the first call creates the host whose OnFrame collects the
    // results.
    if (!isManifest) GetManifest();
    // The bundle may start before its dependencies, because GetLoadedAssetBundle holds it back
    // until all of them are in the table.
    if (LoadAssetBundleInternalAsync(name) || isManifest) return;
    if (const auto* dependencies = TakeNewDependencies(name))
        for (const std::string& dependency : *dependencies) LoadAssetBundleInternalAsync(dependency);
}

// True when the bundle is loaded or on its way, so that nothing had to be started.
bool AssetBundleManager::LoadAssetBundleInternalAsync(const std::string& name) {
    State& state = GetState();
    if (const auto known = state.m_LoadedAssetBundles.find(name); known != state.m_LoadedAssetBundles.end()) {
        ++known->second.m_ReferencedCount;
        return true;
    }
    if (IsLoadingAssetBundle(name)) return true;
    const std::filesystem::path file =
        std::filesystem::path(AssetBundlesUtility::AssetBundleOutputPath_BuildIn()) / name;
    // The job gets its own copy of the path, since it can outlive this call.
    state.m_LoadingRequests.emplace(name, [file] { return engine::Bundle::Open(file); });
    return false;
}

bool AssetBundleManager::IsLoadingAssetBundle(const std::string& abName) {
    return GetState().m_LoadingRequests.contains(abName);
}

void AssetBundleManager::OnFrame() {
    State& state = GetState();
    for (auto request = state.m_LoadingRequests.begin(); request != state.m_LoadingRequests.end();) {
        auto& [name, pending] = *request;
        // Asking first keeps the frame from waiting for a slow file.
        if (!pending.IsDone()) {
            ++request;
            continue;
        }
        const engine::Result<BundleRef>& bundle = pending.Get();
        if (!bundle) {
            // The request is dropped below even after a failure, so the name counts as neither
            // loaded nor loading and a later call can start afresh.
            engine::LogError(fmt::format("assetbundle {} load error!", name));
        } else if (const auto [loaded, isNew] =
                       state.m_LoadedAssetBundles.try_emplace(name, LoadedAssetBundle{*bundle});
                   !isNew) {
            ++loaded->second.m_ReferencedCount;  // somebody who couldn't wait has loaded it meanwhile
        }
        request = state.m_LoadingRequests.erase(request);
    }
}

// The pointer leads into the table, so it must not be used after the bundle's last reference has
// been given back.
LoadedAssetBundle* AssetBundleManager::GetLoadedAssetBundle(const std::string& name) {
    State& state = GetState();
    const auto loaded = state.m_LoadedAssetBundles.find(name);
    if (loaded == state.m_LoadedAssetBundles.end()) return nullptr;
    if (const auto needed = state.m_Dependencies.find(name); needed != state.m_Dependencies.end())
        for (const std::string& dependency : needed->second)
            if (!state.m_LoadedAssetBundles.contains(dependency)) return nullptr;
    return &loaded->second;
}

std::vector<std::string> AssetBundleManager::GetAllLoadedAssetBundleNames() {
    std::vector<std::string> names;
    for (const auto& [name, bundle] : GetState().m_LoadedAssetBundles) names.push_back(name);
    return names;
}

// Takes back one load. If A needs B and was loaded twice, A stands at 2 and B at 1: the first call
// brings A to 1 and stops, the second removes A, then B, then the record, so that the next load of
// A counts B again.
void AssetBundleManager::UnloadAssetBundle(const std::string& name) {
    UnloadAssetBundleInternal(name);
    if (GetState().m_LoadedAssetBundles.contains(name)) return;
    auto& recorded = GetState().m_Dependencies;
    const auto needed = recorded.find(name);
    if (needed == recorded.end()) return;
    for (const std::string& dependency : needed->second) UnloadAssetBundleInternal(dependency);
    recorded.erase(needed);
}

void AssetBundleManager::UnloadAssetBundleInternal(const std::string& name) {
    LoadedAssetBundle* loaded = GetLoadedAssetBundle(name);
    // Erasing gives up only the table's share of the bundle; it stays open as long as a caller
    // still holds a BundleRef.
    if (loaded && --loaded->m_ReferencedCount == 0) GetState().m_LoadedAssetBundles.erase(name);
}

}  // namespace game
