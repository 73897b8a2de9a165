#pragma once
#include "engine/base/geometry.h"

namespace engine {
class Node;
}

namespace game {

// Finds where a toast may rest so that the player can still read what it is about. It never covers a title, a
// green button or what was tapped just now, as far as the screen has room for that; of other words and
// buttons it covers as few as it can, near its usual place.
class ToastPlace {
  public:
    // Both heights are measured from the top of the toast's page, to the toast's middle.
    static float Find(const engine::Node& page, engine::Vec2 size, float usualHeight, float rise);
};

}  // namespace game
