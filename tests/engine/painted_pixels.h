#pragma once
#include <functional>

#include "engine/base/geometry.h"
#include "engine/draw/picture.h"

namespace engine {

// A picture for a test, each pixel in the colour that `paint` gives it; the first row is the upper one.
inline Pixels PaintPixels(int width, int height, const std::function<Color(int x, int y)>& paint) {
    Pixels pixels = MakePixels(width, height);
    uint8_t* pixel = pixels.bytes.data();
    for (int y = 0; y < height; ++y)
        for (int x = 0; x < width; ++x, pixel += 4) {
            const Color color = paint(x, y);
            pixel[0] = color.r, pixel[1] = color.g, pixel[2] = color.b, pixel[3] = color.a;
        }
    return pixels;
}

}  // namespace engine
