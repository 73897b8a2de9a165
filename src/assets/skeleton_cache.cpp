#include "assets/skeleton_cache.h"

#include "assets/asset_bundle_config_map.h"
#include "assets/asset_manager.h"
#include "assets/skeleton_animation_manager.h"
#include "engine/base/log.h"
#include "engine/base/static_state.h"
#include "engine/figure/skeleton_data.h"
#include "engine/files/bundle.h"
#include "proto/heroes_config.pb.h"
#include "storage/config_access.h"

namespace game {
namespace {

// "hero_mage" of "hero_mage_Atlas.asset"; all assets of one figure begin with its name.
std::string GetFigureName(const std::string& assetPath) { return assetPath.substr(0, assetPath.rfind('_')); }

template <class Map>
typename Map::mapped_type Find(const Map& cache, const std::string& path) {
    const auto found = cache.find(path);
    return found == cache.end() ? nullptr : found->second;
}

const engine::StaticState s_skeletonCacheState(engine::StaticState::OfProcess,
                                               &SkeletonCache::ForgetAllSkeletons);

}  // namespace

void SkeletonCache::CacheSkeletonDataAsset(const engine::Bundle& bundle, const std::string& assetPath) {
    if (s_cachedSkeletonDataAssets.contains(assetPath)) return;
    const auto skeleton = engine::SkeletonData::Load(bundle, GetFigureName(assetPath));
    if (!skeleton) return engine::LogError(skeleton.GetError().message);
    s_cachedSkeletonDataAssets.emplace(assetPath, *skeleton);
}

SkeletonCache::SkeletonRef SkeletonCache::LoadCachedSkeletonDataAsset(const std::string& assetPath) {
    return Find(s_cachedSkeletonDataAssets, assetPath);
}

void SkeletonCache::CachedAtlasAsset(const engine::Bundle& bundle, const std::string& assetPath) {
    if (s_cachedAtlasAssets.contains(assetPath)) return;
    const auto sheet = bundle.ReadSheet(GetFigureName(assetPath));
    if (!sheet) return engine::LogError(sheet.GetError().message);
    SkeletonAtlas atlas;
    for (const engine::SpriteRef& sprite : *sheet) atlas.emplace(sprite->name, sprite);
    s_cachedAtlasAssets.emplace(assetPath, std::make_shared<const SkeletonAtlas>(std::move(atlas)));
}

SkeletonCache::AtlasRef SkeletonCache::LoadCachedAtlasAsset(const std::string& assetPath) {
    return Find(s_cachedAtlasAssets, assetPath);
}

void SkeletonCache::CacheSkeletonAssetsOfHero(int32_t classId) {
    const auto* heroClass = GetConfig<Torvane::Game::PBClassConfig>(classId);
    const auto bundle =
        AssetManager::LoadAssetBundleFromStreamingAssetsWithName(AssetBundleConfigMap::AB_BATTLE_ANIMATION);
    if (!heroClass || !bundle) return;
    using Manager = SkeletonAnimationManager;
    const std::string& name = heroClass->skeletonname();
    CacheSkeletonDataAsset(*bundle,
                           Manager::GetAssetNameFromSkeletonName(name, SkeletonAssetType::SkeletonData));
    CachedAtlasAsset(*bundle, Manager::GetAssetNameFromSkeletonName(name, SkeletonAssetType::AtlasAsset));
}

void SkeletonCache::ForgetAllSkeletons() {
    s_cachedSkeletonDataAssets.clear();
    s_cachedAtlasAssets.clear();
}

}  // namespace game
