#pragma once
#include <memory>
#include <string>
#include <vector>

#include "engine/base/geometry.h"

namespace engine {

class Picture;  // engine/draw/picture.h: decoded pixels, read at first draw

// A named cut-out of a sheet's picture. `border` is the part of each edge that a sliced image doesn't
// stretch.
struct Sprite {
    std::string name;
    std::shared_ptr<Picture> picture;
    int x = 0;  // from the picture's left upper corner, in pixels
    int y = 0;
    int width = 0;
    int height = 0;
    Edges border;
};

// Sprites are shared and never change; two references to the same sprite are equal.
using SpriteRef = std::shared_ptr<const Sprite>;

}  // namespace engine
