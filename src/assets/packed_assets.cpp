/*
 * Looks up sprites, templates and skeletons by name, loading the shipped bundle that holds them
 * when they are not at hand yet. Sprites and skeletons go through their caches: ask the cache,
 * fill it from a bundle, ask again. Templates have a cache of their own here, which all lookups
 * reach through LoadTemplate. Sprite places come from the bundle manifest, so without one only
 * sprites that are already cached are found.
 */
#include "assets/packed_assets.h"

#include <set>

#include "assets/asset_bundle_config_map.h"
#include "assets/asset_bundle_manager.h"
#include "assets/asset_manager.h"
#include "assets/picture_ending.h"
#include "assets/skeleton_animation_manager.h"
#include "assets/skeleton_cache.h"
#include "assets/sprite_cache.h"
#include "engine/base/log.h"
#include "engine/figure/skeleton_data.h"
#include "engine/files/bundle.h"
#include "engine/files/bundle_manifest.h"
#include "engine/scene/template.h"

namespace game {
namespace {

// The manifest keys sprites without ".png", so "coin.png" and "coin" lead to the same entry. The
// pointer points into the manifest and is valid only as long as that is.
const engine::BundleManifest::SpritePlace* FindPlace(std::string_view name) {
    const engine::BundleManifest* manifest = AssetBundleManager::GetManifest();
    if (!manifest) return nullptr;
    const auto place = manifest->sprites.find(WithoutPictureEnding(name));
    return place == manifest->sprites.end() ? nullptr : &place->second;
}

}  // namespace

engine::SpriteRef PackedAssets::FindSprite(std::string_view name) {
    if (engine::SpriteRef known = SpriteCache::GetSprite(name)) return known;
    const engine::BundleManifest::SpritePlace* place = FindPlace(name);
    if (!place) return nullptr;
    const auto bundle = AssetManager::LoadAssetBundleFromStreamingAssetsWithName(place->bundle);
    // Caches the whole sheet, not just the one sprite, so its neighbours are found at once later.
    // If the bundle fails to load, the last lookup simply finds nothing.
    if (bundle) SpriteCache::CacheSpritesInSheet(*bundle, place->sheet);
    return SpriteCache::GetSprite(name);
}

// A name with a slash that lacks the asset root is completed first: "ab_ui/Dropdown/DropdownList"
// gets the root in front and ".prefab" behind. The call to itself happens once at most, because
// the completed name begins with the root.
TemplateRef PackedAssets::FindTemplate(std::string_view name) {
    // Templates name each other by what differs: "ab_ui/Dropdown/DropdownList".
    if (name.find('/') != std::string_view::npos && !name.starts_with(AssetBundleConfigMap::ASSET_ROOT))
        return FindTemplate(fmt::format("{}{}.prefab", AssetBundleConfigMap::ASSET_ROOT, name));
    const std::string bundleName = AssetBundleConfigMap::GetAssetBundleNameOfAsset(name);
    if (const auto bundle = AssetManager::LoadAssetBundleFromStreamingAssetsWithName(bundleName))
        if (bundle->FindAsset(name)) return LoadTemplate(*bundle, name);
    // A short name doesn't tell its bundle: those that are loaded are asked in turn.
    for (const std::string& other : AssetBundleManager::GetAllLoadedAssetBundleNames()) {
        // The result is checked for null before its bundle is used. The first bundle that has the
        // name wins, so the order of the list decides between equal short names.
        const LoadedAssetBundle* loaded = AssetBundleManager::GetLoadedAssetBundle(other);
        if (loaded && loaded->m_AssetBundle->FindAsset(name))
            return LoadTemplate(*loaded->m_AssetBundle, name);
    }
    return nullptr;
}

engine::SkeletonRef PackedAssets::FindSkeleton(std::string_view name) {
    const std::string asset = SkeletonAnimationManager::GetAssetNameFromSkeletonName(
        std::string(name), SkeletonAssetType::SkeletonData);
    if (const auto known = SkeletonCache::LoadCachedSkeletonDataAsset(asset)) return known;
    // Both bundles are asked, even if the first one had the skeleton. The lookup at the end tells
    // whether either of them filled the cache.
    for (const char* bundleName :
         {AssetBundleConfigMap::AB_BATTLE_ANIMATION, AssetBundleConfigMap::AB_PET_ANIMATION}) {
        const auto bundle = AssetManager::LoadAssetBundleFromStreamingAssetsWithName(bundleName);
        if (bundle && bundle->FindAsset(asset)) SkeletonCache::CacheSkeletonDataAsset(*bundle, asset);
    }
    return SkeletonCache::LoadCachedSkeletonDataAsset(asset);
}

TemplateRef PackedAssets::LoadTemplate(const std::string& bundleName, std::string_view name) {
    const auto bundle = AssetManager::LoadAssetBundleFromStreamingAssetsWithName(bundleName);
    return bundle ? LoadTemplate(*bundle, name) : nullptr;
}

TemplateRef PackedAssets::LoadTemplate(const engine::Bundle& bundle, std::string_view name) {
    // Weak references: a template is shared while somebody holds it and parsed again after the
    // last holder has let go.
    static std::map<std::string, std::weak_ptr<const engine::Template>> s_templates;
    const std::string* path = bundle.FindAsset(name);
    if (!path) {
        engine::LogWarning(fmt::format("{} has no template {}", bundle.GetName(), name));
        return nullptr;
    }
    // The key uses the full path that the bundle gave back, so a short name and a full path share
    // one entry. The reference stays valid because a std::map doesn't move its elements.
    auto& known = s_templates[bundle.GetName() + "/" + *path];
    if (TemplateRef alive = known.lock()) return alive;
    const auto text = bundle.Read(*path);
    // A failed read and a failed parse both end up in one error. Nothing is stored then, so the
    // next request tries again.
    const auto parsed = text ? engine::Template::Parse(*path, *text) : text.GetError();
    if (!parsed) {
        engine::LogError(parsed.GetError().message);
        return nullptr;
    }
    known = *parsed;
    return *parsed;
}

void PackedAssets::CacheAllSheets() {
    const engine::BundleManifest* manifest = AssetBundleManager::GetManifest();
    if (!manifest) return;
    // Many sprites lie on one sheet; the set reduces them to one entry per bundle and sheet, so
    // each sheet is cached once.
    std::set<std::pair<std::string, std::string>> sheets;
    for (const auto& [sprite, place] : manifest->sprites) sheets.emplace(place.bundle, place.sheet);
    for (const auto& [bundleName, sheet] : sheets)
        if (const auto bundle = AssetManager::LoadAssetBundleFromStreamingAssetsWithName(bundleName))
            SpriteCache::CacheSpritesInSheet(*bundle, sheet);
}

}  // namespace game
