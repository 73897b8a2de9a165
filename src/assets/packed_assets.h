#pragma once
#include <map>
#include <string>

#include "engine/scene/asset_finder.h"

namespace engine {
class Bundle;
}

namespace game {

using TemplateRef = std::shared_ptr<const engine::Template>;

// Finds what page templates name, in the bundles that the app shipped with. Everything is read once and kept;
// sprites are those of the SpriteCache, skeletons those of the SkeletonCache.
class PackedAssets : public engine::AssetFinder {
  public:
    engine::SpriteRef FindSprite(std::string_view name) override;
    TemplateRef FindTemplate(std::string_view name) override;
    // From the bundles that hold figures.
    std::shared_ptr<const engine::SkeletonData> FindSkeleton(std::string_view name) override;

    // A template of one bundle, by full path, file name, or file name without extension. Nothing when it is
    // missing or damaged, which is logged with its name.
    static TemplateRef LoadTemplate(const engine::Bundle& bundle, std::string_view name);
    static TemplateRef LoadTemplate(const std::string& bundleName, std::string_view name);

    // Makes every sprite that ships with the app known by its name. The game caches sheet by sheet as it
    // starts; this is for what runs without a start: single pages, and tests.
    static void CacheAllSheets();
};

}  // namespace game
