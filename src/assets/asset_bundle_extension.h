#pragma once
#include <string_view>

#include "engine/draw/sprite.h"

namespace engine {
class Bundle;
}

namespace game {

// Reads single sprites out of a bundle.
class AssetBundleExtension {
  public:
    // The sprite of that name on a sheet, each with or without ".png". Nothing when there is none.
    static engine::SpriteRef LoadSprite(const engine::Bundle& assetBundle, std::string_view sheetPath,
                                        std::string_view name);
};

}  // namespace game
