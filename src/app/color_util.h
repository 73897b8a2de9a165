#pragma once
#include <string_view>

#include "engine/base/geometry.h"

namespace game {

class ColorUtil {
  public:
    static engine::Color RandomColor();
    // Reads "#rrggbb" or "#rrggbbaa"; white when it is no colour.
    static engine::Color HexColor(std::string_view hex);
    static engine::Color ColorWithAlpha(engine::Color baseColor, float alpha) {
        return baseColor.WithAlpha(alpha);
    }
};

}  // namespace game
