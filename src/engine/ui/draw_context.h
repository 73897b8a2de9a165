#pragma once
#include <vector>

#include "engine/base/geometry.h"
#include "engine/draw/draw_list.h"

namespace engine {

class Painter;

// What a component needs to draw itself: where the world lies on the screen, and what its parents say about
// everything below them.
struct DrawContext {
    Painter& painter;
    Transform2 worldToScreen;  // pixels from the lower left corner
    float pixelsPerUnit = 1;   // of the canvas: its elements are made for that size
    float alpha = 1;
    std::vector<Rect> clips;  // on the screen, the innermost last
};

}  // namespace engine
