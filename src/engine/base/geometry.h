#pragma once
#include <algorithm>
#include <cmath>
#include <cstdint>

namespace engine {

// Positions and sizes. In the world and in the UI alike, x grows to the right and y grows upwards.
struct Vec2 {
    float x = 0;
    float y = 0;

    friend Vec2 operator+(Vec2 a, Vec2 b) { return {a.x + b.x, a.y + b.y}; }
    friend Vec2 operator-(Vec2 a, Vec2 b) { return {a.x - b.x, a.y - b.y}; }
    friend Vec2 operator*(Vec2 a, Vec2 b) { return {a.x * b.x, a.y * b.y}; }
    friend Vec2 operator*(Vec2 a, float factor) { return {a.x * factor, a.y * factor}; }
    friend Vec2 operator/(Vec2 a, float divisor) { return {a.x / divisor, a.y / divisor}; }
    Vec2& operator+=(Vec2 other) { return *this = *this + other; }
    friend bool operator==(const Vec2&, const Vec2&) = default;

    float Length() const { return std::sqrt(x * x + y * y); }
};

inline Vec2 Lerp(Vec2 from, Vec2 to, float share) { return from + (to - from) * share; }

// A rectangle by its minimum corner (the lower left one) and its size.
struct Rect {
    float x = 0;
    float y = 0;
    float width = 0;
    float height = 0;

    float MaxX() const { return x + width; }
    float MaxY() const { return y + height; }
    Vec2 Min() const { return {x, y}; }
    Vec2 Max() const { return {x + width, y + height}; }
    Vec2 Size() const { return {width, height}; }
    Vec2 Center() const { return {x + width / 2, y + height / 2}; }
    bool Contains(Vec2 point) const {
        return point.x >= x && point.x < MaxX() && point.y >= y && point.y < MaxY();
    }
    bool Overlaps(const Rect& other) const {
        return x < other.MaxX() && other.x < MaxX() && y < other.MaxY() && other.y < MaxY();
    }
    friend bool operator==(const Rect&, const Rect&) = default;
};

// Widths of the four edges of a frame: of a sprite's unstretched border, or of padding.
struct Edges {
    float left = 0;
    float bottom = 0;
    float right = 0;
    float top = 0;
    friend bool operator==(const Edges&, const Edges&) = default;
};

struct Color {
    uint8_t r = 255;
    uint8_t g = 255;
    uint8_t b = 255;
    uint8_t a = 255;

    Color WithAlpha(float alpha) const {
        return {r, g, b, uint8_t(std::lround(std::clamp(alpha, 0.0f, 1.0f) * 255))};
    }
    friend bool operator==(const Color&, const Color&) = default;
};

// A placement in the plane: p' = (a x + c y + tx, b x + d y + ty).
struct Transform2 {
    float a = 1, b = 0, c = 0, d = 1, tx = 0, ty = 0;

    static Transform2 Make(Vec2 position, float degrees, Vec2 scale) {
        if (degrees == 0) return {scale.x, 0, 0, scale.y, position.x, position.y};
        const float radians = degrees * 3.14159265358979f / 180;
        const float cosine = std::cos(radians), sine = std::sin(radians);
        return {cosine * scale.x, sine * scale.x, -sine * scale.y, cosine * scale.y, position.x, position.y};
    }
    Vec2 Apply(Vec2 p) const { return {a * p.x + c * p.y + tx, b * p.x + d * p.y + ty}; }
    Vec2 ApplyToDirection(Vec2 p) const { return {a * p.x + c * p.y, b * p.x + d * p.y}; }

    // First `inner`, then `outer`.
    friend Transform2 operator*(const Transform2& outer, const Transform2& inner) {
        const Vec2 x = outer.ApplyToDirection({inner.a, inner.b});
        const Vec2 y = outer.ApplyToDirection({inner.c, inner.d});
        const Vec2 origin = outer.Apply({inner.tx, inner.ty});
        return {x.x, x.y, y.x, y.y, origin.x, origin.y};
    }
    // The way back; for a placement squeezed flat, everything goes to the origin.
    Transform2 Inverse() const {
        const float determinant = a * d - b * c;
        if (determinant == 0) return {0, 0, 0, 0, 0, 0};
        const float ia = d / determinant, ib = -b / determinant, ic = -c / determinant, id = a / determinant;
        return {ia, ib, ic, id, -(ia * tx + ic * ty), -(ib * tx + id * ty)};
    }
    friend bool operator==(const Transform2&, const Transform2&) = default;
};

}  // namespace engine
