#pragma once
#include <algorithm>

#include "engine/base/geometry.h"

namespace game {

class RectUtility {
  public:
    // The smallest rectangle that holds both.
    static engine::Rect Union(const engine::Rect& a, const engine::Rect& b) {
        const float x = std::min(a.x, b.x), y = std::min(a.y, b.y);
        return {x, y, std::max(a.MaxX(), b.MaxX()) - x, std::max(a.MaxY(), b.MaxY()) - y};
    }
    // A line has a length, so it isn't empty.
    static bool IsEmpty(const engine::Rect& rect) { return rect.width == 0 && rect.height == 0; }
};

}  // namespace game
