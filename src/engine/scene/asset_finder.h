#pragma once
#include <memory>
#include <string_view>

#include "engine/draw/sprite.h"

namespace engine {

struct SkeletonData;
class Template;

// How templates and texts get at what they only name. The game answers from its bundles, a test from what it
// brings, and the packer from the list of everything it packs.
class AssetFinder {
  public:
    virtual ~AssetFinder() = default;
    virtual SpriteRef FindSprite(std::string_view name) = 0;
    // By full path, file name, or file name without extension.
    virtual std::shared_ptr<const Template> FindTemplate(std::string_view name) = 0;
    // A figure by its name alone.
    virtual std::shared_ptr<const SkeletonData> FindSkeleton(std::string_view) { return nullptr; }
};

}  // namespace engine
