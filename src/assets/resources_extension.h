#pragma once
#include <string>
#include <string_view>

#include "engine/draw/sprite.h"

namespace game {

// Reads single sprites out of the app's resource store.
class ResourcesExtension {
  public:
    // The sprite of that name on a sheet, each with or without ".png". Nothing when there is none.
    static engine::SpriteRef LoadSpriteFromSheet(const std::string& sheetPath, std::string_view spriteName);
};

}  // namespace game
