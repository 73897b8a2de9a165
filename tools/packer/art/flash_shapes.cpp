#include "packer/art/flash_shapes.h"

#include <algorithm>
#include <cmath>
#include <functional>
#include <map>
#include <numbers>

#include "packer/art/layer_words.h"
#include "packer/art/painting/maths.h"

namespace packer {

using engine::Vec2;

namespace {

constexpr int STEPS = 24;  // in which curves are drawn

// Both sides of a shape that is drawn from its beginning to its end.
Outline Close(Outline there, const Outline& back) {
    there.insert(there.end(), back.rbegin(), back.rend());
    return there;
}

// A quarter of a circle from 1 down to 0.
float RoundOff(float way) { return std::sqrt(std::max(1 - way * way, 0.0f)); }

// Uneven points, so that no two look alike.
Outline Spikes(LayerWords& words) {
    const int count = int(words.Number("count", 9));
    const float seed = words.Number("seed", 1), thin = words.Number("thin", 0.36f),
                wild = words.Number("wild", 0.4f);
    const float step = 2 * PI / float(std::max(count, 3));
    Outline corners;
    for (int i = 0; i < count; ++i) {
        const float angle = step * (float(i) + 0.35f * (GetChance(seed, i) - 0.5f));
        corners.push_back(OnCircle(angle, 1 - wild * GetChance(seed + 3, i)));
        corners.push_back(OnCircle(angle + step / 2, thin * (0.8f + 0.4f * GetChance(seed + 7, i))));
    }
    return corners;
}

// A crescent, widest near its end. With a spiral it begins nearer to the middle.
Outline Slash(LayerWords& words) {
    const float from = words.Number("from", -150) * PI / 180, to = words.Number("to", 40) * PI / 180;
    const float wide = words.Number("wide", 0.34f), lead = words.Number("lead", 1.6f),
                spiral = words.Number("spiral", 0);
    Outline outer, inner;
    for (int i = 0; i <= STEPS; ++i) {
        const float way = float(i) / STEPS, angle = from + (to - from) * way;
        const float width = wide * std::pow(std::max(std::sin(PI * std::pow(way, lead)), 0.0f), 0.8f);
        const float radius = 1 - spiral * (1 - way);
        outer.push_back(OnCircle(angle, radius));
        inner.push_back(OnCircle(angle, radius - width));
    }
    return Close(std::move(outer), inner);
}

// Flies to the right, with a long tail.
Outline Streak(LayerWords& words) {
    const float head = std::clamp(words.Number("head", 0.8f), 0.05f, 0.95f);
    Outline above, below;
    for (int i = 0; i <= STEPS; ++i) {
        const float way = float(i) / STEPS, x = way * 2 - 1;
        const float half = way < head ? std::pow(way / head, 1.5f) : RoundOff((way - head) / (1 - head));
        above.push_back({x, -half});
        below.push_back({x, half});
    }
    return Close(std::move(above), below);
}

// Strikes downwards, to the middle of its lower edge.
Outline Bolt(LayerWords& words) {
    const int count = std::max(int(words.Number("count", 6)), 1);
    const float seed = words.Number("seed", 1), wide = words.Number("wide", 0.22f);
    Outline left, right;
    for (int i = 0; i < count; ++i) {
        const float way = float(i) / float(count), side = i % 2 == 0 ? 1.0f : -1.0f;
        const float x = side * (0.25f + 0.45f * GetChance(seed, i)) * (1 - 0.3f * way);
        const float half = wide * (1 - 0.55f * way), lean = side * half * 0.3f;
        left.push_back({x - half, way * 2 - 1 - lean});
        right.push_back({x + half, way * 2 - 1 + lean});
    }
    left.push_back({0, 1});
    return Close(std::move(left), right);
}

Outline Flame(LayerWords& words) {
    constexpr float BELLY = 0.68f;  // where it is widest, from the tip down
    const float bend = words.Number("bend", 0.35f);
    Outline left, right;
    for (int i = 0; i <= STEPS; ++i) {
        const float way = float(i) / STEPS;
        const float half = 0.95f * std::pow(std::sin(PI / 2 * std::min(way / BELLY, 1.0f)), 1.35f) *
                           RoundOff(std::max((way - BELLY) / (1 - BELLY), 0.0f));
        const float x = bend * std::sin(way * PI * 1.6f) * (1 - way);
        left.push_back({x - half, way * 2 - 1});
        right.push_back({x + half, way * 2 - 1});
    }
    return Close(std::move(left), right);
}

// Stands on its lower end, such as ice or rock.
Outline Shard(LayerWords& words) {
    return {{words.Number("lean", 0.15f), -1}, {0.62f, -0.35f}, {0.85f, 1}, {-0.85f, 1}, {-0.7f, -0.1f}};
}

Outline Star(LayerWords& words) {
    const float thin = words.Number("thin", 0.16f) * std::numbers::sqrt2_v<float>;
    Outline corners;
    for (int i = 0; i < 4; ++i) {
        corners.push_back(OnCircle(PI / 2 * float(i), 1));
        corners.push_back(OnCircle(PI / 2 * (float(i) + 0.5f), thin));
    }
    return corners;
}

Outline Ball(LayerWords&) {
    Outline corners;
    for (int i = 0; i < 2 * STEPS; ++i) corners.push_back(OnCircle(PI * float(i) / STEPS, 1));
    return corners;
}

const std::map<std::string_view, Outline (*)(LayerWords&)> SHAPES = {
    {"spikes", Spikes}, {"slash", Slash}, {"streak", Streak}, {"bolt", Bolt},
    {"flame", Flame},   {"shard", Shard}, {"star", Star},     {"ball", Ball},
};

}  // namespace

float GetChance(float seed, int place) {
    const float value = std::sin(seed * 12.9898f + float(place) * 78.233f) * 43758.547f;
    return value - std::floor(value);
}

Vec2 OnCircle(float angle, float radius) { return {std::cos(angle) * radius, std::sin(angle) * radius}; }

std::optional<Outline> MakeFlashShape(std::string_view name, LayerWords& words) {
    const auto shape = SHAPES.find(name);
    if (shape == SHAPES.end()) return {};
    return shape->second(words);
}

}  // namespace packer
