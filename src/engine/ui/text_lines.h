#pragma once
#include <vector>

#include "engine/base/geometry.h"

namespace engine {

class Text;

// Where a text's words stand: a rectangle around the capitals of each line, on the screen. Its own rectangle
// is often much larger.
std::vector<Rect> GetTextLines(const Text& text, const Transform2& toScreen);

}  // namespace engine
