#pragma once
#include <string>
#include <string_view>
#include <vector>

#include "engine/base/result.h"
#include "engine/draw/sprite.h"

namespace engine {

// The list of a sheet's sprites. It lies in the bundle beside the sheet's picture, under the picture's path
// with this ending, as text: one sprite a line with name, place, size and border, separated by commas.
inline constexpr std::string_view SPRITE_TABLE_ENDING = ".sprites";

std::string WriteSpriteTable(const std::vector<Sprite>& sprites);

// Refuses a sprite that reaches beyond the sheet's picture, whose size is given.
Result<std::vector<Sprite>> ReadSpriteTable(std::string_view table, int pictureWidth, int pictureHeight);

}  // namespace engine
