#include "engine/draw/stretch.h"

#include <bit>
#include <cstring>

namespace engine {
namespace {

// What makes less than this of a screen pixel out of each of its own is too small to be seen.
constexpr float SMALLEST_PIXEL = 1e-6f;

// Two pixels, which the processor works on at once: blue, green, red and alpha of each. Shares are counted in
// 256ths, so that nothing has to be divided.
using Pair = uint16_t __attribute__((vector_size(16)));
using PairBytes = uint8_t __attribute__((vector_size(8)));

constexpr int WHOLE = 256;

Pair ToPair(uint32_t first, uint32_t second) {
    const uint64_t both = uint64_t(second) << 32 | first;
    return __builtin_convertvector(std::bit_cast<PairBytes>(both), Pair);
}

uint64_t ToPixels(Pair pair) {
    constexpr uint64_t OPAQUE = 0xff000000'ff000000;
    return OPAQUE | std::bit_cast<uint64_t>(__builtin_convertvector(pair, PairBytes));
}

Pair Share(Pair pair, Pair shares) { return (pair * shares + WHOLE / 2) >> 8; }

// From 0 to 255, in 256ths.
uint16_t ToShare(int value) { return uint16_t(value + (value >> 7)); }

// Of all that is drawn, and how it comes together with what is there.
class Brush {
  public:
    Brush(Color color, bool isLight) : m_isPlain(color == Color{}), m_isLight(isLight) {
        const int alpha = ToShare(color.a);
        const auto share = [alpha](uint8_t part) { return uint16_t(ToShare(part) * alpha / WHOLE); };
        const uint16_t blue = share(color.b), green = share(color.g), red = share(color.r);
        m_tint = Pair{blue, green, red, uint16_t(alpha), blue, green, red, uint16_t(alpha)};
    }

    // Whether nothing is left of what lies below such a pixel, and the pixel stays as it is.
    bool Covers(uint32_t pixel) const { return m_isPlain && !m_isLight && pixel >> 24 == 255; }

    uint64_t Lay(Pair over, uint32_t first, uint32_t second) const {
        const Pair tinted = m_isPlain ? over : Share(over, m_tint), under = ToPair(first, second);
        // More than white it can't become.
        if (m_isLight) return ToPixels(__builtin_elementwise_min(Pair(tinted + under), Pair{} + 255));
        const Pair alpha = __builtin_shufflevector(tinted, tinted, 3, 3, 3, 3, 7, 7, 7, 7);
        return ToPixels(tinted + Share(under, WHOLE - (alpha + (alpha >> 7))));
    }

  private:
    bool m_isPlain, m_isLight;
    Pair m_tint;
};

// Places in a picture, in 65536ths of its pixels: quicker to take apart than others.
int64_t ToFixed(float value) { return std::llround(value * 65536); }
uint16_t GetShare(int64_t fixed) { return uint16_t(fixed >> 8 & 255); }

// The four pixels around a point.
struct Corners {
    uint32_t leftTop, rightTop, leftBottom, rightBottom;
    bool IsUnseen() const { return (leftTop | rightTop | leftBottom | rightBottom) == 0; }
};

// Beyond the part there is nothing, which smooths its edges.
Corners FindCorners(const WeighedPicture& picture, const PixelArea& part, int left, int top) {
    const auto isWithin = [](int place, int start, int length) {
        return unsigned(place - start) < unsigned(length);
    };
    const ptrdiff_t width = picture.width, first = top * width + left;
    const uint32_t* pixels = picture.GetRow(0);
    if (isWithin(left, part.x, part.width - 1) && isWithin(top, part.y, part.height - 1))
        return {pixels[first], pixels[first + 1], pixels[first + width], pixels[first + width + 1]};
    const auto at = [&](int column, int row) {
        const bool isInside =
            isWithin(left + column, part.x, part.width) && isWithin(top + row, part.y, part.height);
        return isInside ? pixels[first + row * width + column] : 0;
    };
    return {at(0, 0), at(1, 0), at(0, 1), at(1, 1)};
}

// Both of the result's pixels are the mixed one.
Pair Mix(const Corners& corners, uint16_t rightShare, uint16_t downShare) {
    constexpr Pair LEFT{1, 1, 1, 1}, HALF = Pair{} + WHOLE / 2;
    const Pair top = ToPair(corners.leftTop, corners.rightTop),
               bottom = ToPair(corners.leftBottom, corners.rightBottom);
    const Pair sides = (top * uint16_t(WHOLE - downShare) + bottom * downShare + HALF) >> 8;
    const Pair parts = sides * (LEFT * uint16_t(WHOLE - rightShare) + (1 - LEFT) * rightShare);
    return (parts + __builtin_shufflevector(parts, parts, 4, 5, 6, 7, 0, 1, 2, 3) + HALF) >> 8;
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

// The pixels of a row that are worth a look, counted from its first.
struct Span {
    int first, end;

    // Keeps those for which `start + step * pixel` may lie between the limits.
    void Narrow(float start, float step, float low, float high) {
        if (step == 0) {
            if (start <= low || start >= high) end = first;
            return;
        }
        const auto within = [&](float pixel) { return std::clamp(pixel, float(first), float(end)); };
        const float a = within((low - start) / step), b = within((high - start) / step);
        first = int(std::min(a, b));
        end = std::min(int(std::max(a, b)) + 1, end);
    }
};

}  // namespace

PixelArea Overlap(const PixelArea& a, const PixelArea& b) {
    const int x = std::max(a.x, b.x), y = std::max(a.y, b.y);
    return {x, y, std::max(std::min(a.x + a.width, b.x + b.width) - x, 0),
            std::max(std::min(a.y + a.height, b.y + b.height) - y, 0)};
}

// Each pixel takes the place of the one that it's made from: two copies of a large picture would be too many.
WeighedPicture::WeighedPicture(Pixels from, bool isLight)
    : isLight(isLight), width(from.width), bytes(std::move(from.bytes)) {
    int left = from.width, top = from.height, right = 0, bottom = 0;
    uint8_t* pixel = bytes.data();
    for (int y = 0; y < from.height; ++y)
        for (int x = 0; x < from.width; ++x, pixel += 4) {
            const uint32_t alpha = pixel[3];
            const auto weigh = [alpha](uint32_t value) { return (value * alpha + 127) / 255; };
            const uint32_t weighed =
                alpha << 24 | weigh(pixel[0]) << 16 | weigh(pixel[1]) << 8 | weigh(pixel[2]);
            std::memcpy(pixel, &weighed, sizeof weighed);
            if (alpha == 0) continue;
            left = std::min(left, x), right = std::max(right, x + 1);
            top = std::min(top, y), bottom = std::max(bottom, y + 1);
        }
    if (right > left) visible = {left, top, right - left, bottom - top};
}

void DrawStretched(const WeighedPicture& picture, const PixelArea& wanted, const Transform2& toScreen,
                   Color color, const ScreenPixels& screen, const PixelArea& clip) {
    const PixelArea part = Overlap(wanted, picture.visible);
    const float pixelSize = std::abs(toScreen.a * toScreen.d - toScreen.b * toScreen.c);
    if (pixelSize < SMALLEST_PIXEL || part.width == 0 || part.height == 0) return;
    const Transform2 toPicture = toScreen.Inverse();
    const PixelArea reach = FindReach(part, toScreen, clip);
    const Brush brush(color, picture.isLight);
    const int64_t stepX = ToFixed(toPicture.a), stepY = ToFixed(toPicture.b);
    for (int y = reach.y; y < reach.y + reach.height; ++y) {
        const Vec2 start = toPicture.Apply({float(reach.x) + 0.5f, float(y) + 0.5f}) - Vec2{0.5f, 0.5f};
        Span span{0, reach.width};
        span.Narrow(start.x, toPicture.a, float(part.x) - 1, float(part.x + part.width));
        span.Narrow(start.y, toPicture.b, float(part.y) - 1, float(part.y + part.height));
        const int64_t startX = ToFixed(start.x), startY = ToFixed(start.y);
        uint32_t* row = screen.first + size_t(y) * size_t(screen.rowLength) + size_t(reach.x);
        for (int x = span.first; x < span.end; ++x) {
            const int64_t atX = startX + stepX * x, atY = startY + stepY * x;
            const Corners corners = FindCorners(picture, part, int(atX >> 16), int(atY >> 16));
            if (corners.IsUnseen()) continue;
            row[x] = uint32_t(brush.Lay(Mix(corners, GetShare(atX), GetShare(atY)), row[x], 0));
        }
    }
}

void DrawTinted(const WeighedPicture& picture, const PixelArea& part, int x, int y, Color color,
                const ScreenPixels& screen, const PixelArea& clip) {
    const PixelArea reach = Overlap({x, y, part.width, part.height}, clip);
    const Brush brush(color, picture.isLight);
    for (int row = reach.y; row < reach.y + reach.height; ++row) {
        const uint32_t* from = picture.GetRow(part.y + row - y) + size_t(part.x + reach.x - x);
        uint32_t* to = screen.first + size_t(row) * size_t(screen.rowLength) + size_t(reach.x);
        int i = 0;
        for (; i + 1 < reach.width; i += 2) {
            if ((from[i] | from[i + 1]) == 0) continue;
            if (brush.Covers(from[i] & from[i + 1])) {
                to[i] = from[i];
                to[i + 1] = from[i + 1];
                continue;
            }
            const uint64_t both = brush.Lay(ToPair(from[i], from[i + 1]), to[i], to[i + 1]);
            to[i] = uint32_t(both);
            to[i + 1] = uint32_t(both >> 32);
        }
        if (i < reach.width) to[i] = uint32_t(brush.Lay(ToPair(from[i], 0), to[i], 0));
    }
}

}  // namespace engine
