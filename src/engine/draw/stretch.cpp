#include "engine/draw/stretch.h"

namespace engine {
namespace {

// Colour weighed by its alpha, all from 0 to 255.
struct Weighed {
    float r = 0, g = 0, b = 0, a = 0;
};

// Mixes the four pixels around a point. Beyond the part there is nothing, which smooths its edges.
Weighed SampleAt(const Pixels& picture, const PixelArea& part, float x, float y) {
    const float left = std::floor(x), top = std::floor(y);
    Weighed sum;
    for (int row = 0; row < 2; ++row)
        for (int column = 0; column < 2; ++column) {
            const int pixelX = int(left) + column, pixelY = int(top) + row;
            if (pixelX < part.x || pixelY < part.y || pixelX >= part.x + part.width ||
                pixelY >= part.y + part.height)
                continue;
            const uint8_t* pixel =
                picture.bytes.data() + (size_t(pixelY) * size_t(picture.width) + size_t(pixelX)) * 4;
            const float near = (column ? x - left : left + 1 - x) * (row ? y - top : top + 1 - y);
            const float alpha = float(pixel[3]) * near, share = alpha / 255;
            sum.r += float(pixel[0]) * share;
            sum.g += float(pixel[1]) * share;
            sum.b += float(pixel[2]) * share;
            sum.a += alpha;
        }
    return sum;
}

uint32_t LayOver(uint32_t under, const Weighed& over, Color color) {
    const float alpha = float(color.a) / 255, rest = 1 - over.a * alpha / 255;
    const auto mix = [&](float value, uint8_t tint, int shift) {
        const float sum = value * alpha * float(tint) / 255 + float(under >> shift & 255) * rest;
        return uint32_t(std::min(sum + 0.5f, 255.0f)) << shift;
    };
    return 0xff000000 | mix(over.r, color.r, 16) | mix(over.g, color.g, 8) | mix(over.b, color.b, 0);
}

// What the part can touch on the screen, half a pixel of smooth edge included.
PixelArea FindReach(const PixelArea& part, const Transform2& toScreen, const PixelArea& clip) {
    Vec2 min{1e9f, 1e9f}, max{-1e9f, -1e9f};
    for (const float x : {float(part.x) - 0.5f, float(part.x + part.width) + 0.5f})
        for (const float y : {float(part.y) - 0.5f, float(part.y + part.height) + 0.5f}) {
            const Vec2 corner = toScreen.Apply({x, y});
            min = {std::min(min.x, corner.x), std::min(min.y, corner.y)};
            max = {std::max(max.x, corner.x), std::max(max.y, corner.y)};
        }
    const auto within = [](float value, int low, int high) {
        return int(std::clamp(value, float(low), float(high)));
    };
    const int left = within(std::floor(min.x), clip.x, clip.x + clip.width),
              top = within(std::floor(min.y), clip.y, clip.y + clip.height);
    return {left, top, within(std::ceil(max.x), left, clip.x + clip.width) - left,
            within(std::ceil(max.y), top, clip.y + clip.height) - top};
}

}  // namespace

void DrawStretched(const Pixels& picture, const PixelArea& part, const Transform2& toScreen, Color color,
                   const ScreenPixels& screen, const PixelArea& clip) {
    if (toScreen.a * toScreen.d == toScreen.b * toScreen.c) return;  // squeezed flat
    const Transform2 toPicture = toScreen.Inverse();
    const PixelArea reach = FindReach(part, toScreen, clip);
    for (int y = reach.y; y < reach.y + reach.height; ++y) {
        uint32_t* pixel = screen.first + size_t(y) * size_t(screen.rowLength) + size_t(reach.x);
        for (int x = reach.x; x < reach.x + reach.width; ++x, ++pixel) {
            const Vec2 at = toPicture.Apply({float(x) + 0.5f, float(y) + 0.5f}) - Vec2{0.5f, 0.5f};
            const bool isOutside = at.x <= float(part.x) - 1 || at.y <= float(part.y) - 1 ||
                                   at.x >= float(part.x + part.width) || at.y >= float(part.y + part.height);
            if (isOutside) continue;
            if (const Weighed over = SampleAt(picture, part, at.x, at.y); over.a > 0)
                *pixel = LayOver(*pixel, over, color);
        }
    }
}

}  // namespace engine
