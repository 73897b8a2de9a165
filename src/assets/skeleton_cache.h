#pragma once
#include <cstdint>
#include <map>
#include <memory>
#include <string>
#include <vector>

#include "engine/draw/sprite.h"

namespace engine {
class Bundle;
struct SkeletonData;
}  // namespace engine

namespace game {

// The pictures that a figure can wear, by name.
using SkeletonAtlas = std::map<std::string, engine::SpriteRef, std::less<>>;

// Skeletons and their atlases, each read once and kept, by asset path ("hero_mage_SkeletonData.asset",
// "hero_mage_Atlas.asset"). What a bundle lacks is asked for again next time.
class SkeletonCache {
  public:
    using SkeletonRef = std::shared_ptr<const engine::SkeletonData>;
    using AtlasRef = std::shared_ptr<const SkeletonAtlas>;

    static void CacheSkeletonDataAsset(const engine::Bundle& bundle, const std::string& assetPath);
    static SkeletonRef LoadCachedSkeletonDataAsset(const std::string& assetPath);
    static void CachedAtlasAsset(const engine::Bundle& bundle, const std::string& assetPath);
    static AtlasRef LoadCachedAtlasAsset(const std::string& assetPath);

    // Reads all that a hero's figure needs, so that a battle begins without a pause.
    static void CacheSkeletonAssetsOfHero(int32_t classId);

    // As if the app had just been started. For tests, which bring figures of their own.
    static void ForgetAllSkeletons();

  private:
    static inline std::map<std::string, SkeletonRef> s_cachedSkeletonDataAssets;
    static inline std::map<std::string, AtlasRef> s_cachedAtlasAssets;
};

}  // namespace game
