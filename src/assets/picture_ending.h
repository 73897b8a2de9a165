#pragma once
#include <string_view>

namespace game {

// Sprites and sheets may be named with this ending or without.
constexpr std::string_view PICTURE_ENDING = ".png";

inline std::string_view WithoutPictureEnding(std::string_view name) {
    return name.ends_with(PICTURE_ENDING) ? name.substr(0, name.size() - PICTURE_ENDING.size()) : name;
}

}  // namespace game
