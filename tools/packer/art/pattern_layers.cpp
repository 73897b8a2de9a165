#include "packer/art/pattern_layers.h"

#include <numbers>

#include "packer/art/drawing.h"

namespace packer {
namespace {

// Calls `strength(x, y)` for the middle of each pixel of the layer's box, with x and y counted from the box's
// corner.
template <class Strength>
void PaintAtop(Layer& layer, const Strength& strength) {
    const Paint paint = layer.NextTone().base.Faded(layer.words.Number("alpha", 0.25f));
    const Box& box = layer.box;
    for (int y = 0; y < int(box.height); ++y)
        for (int x = 0; x < int(box.width); ++x)
            layer.canvas.Atop(int(box.x) + x, int(box.y) + y,
                              paint.Faded(strength(float(x) + 0.5f, float(y) + 0.5f)));
}

// 1 within the width, 0 beyond, smooth between.
float Edge(float distance, float width) { return std::clamp(width - distance + 0.5f, 0.0f, 1.0f); }

// The distance to the nearest multiple of the step.
float ToNearest(float value, float step) { return std::abs(value - step * std::round(value / step)); }

float Step(Layer& layer, float fallback) { return std::max(layer.words.Number("step", fallback), 2.0f); }

}  // namespace

void PaintFill(Layer& layer) {
    const Tone tone = layer.NextTone();
    const float alpha = layer.words.Number("alpha", 1);
    const float contrast = layer.words.Number("contrast", 1);
    const Box& box = layer.box;
    for (int y = 0; y < int(box.height); ++y) {
        const float down = float(y) / box.height;
        const Paint end = down < 0.5f ? tone.light : tone.shade;
        const Paint paint = Mix(tone.base, end, contrast * std::abs(2 * down - 1)).Faded(alpha);
        for (int x = 0; x < int(box.width); ++x) layer.canvas.Over(int(box.x) + x, int(box.y) + y, paint);
    }
}

void PaintFade(Layer& layer) {
    const Paint paint = layer.NextTone().base.Faded(layer.words.Number("alpha", 1));
    const int side = int(layer.words.Number("side", 0));
    const Box& box = layer.box;
    for (int y = 0; y < int(box.height); ++y) {
        for (int x = 0; x < int(box.width); ++x) {
            const float way = side < 2 ? float(y) / box.height : float(x) / box.width;
            const float share = side % 2 == 0 ? 1 - way : way;
            layer.canvas.Over(int(box.x) + x, int(box.y) + y, paint.Faded(share * share * (3 - 2 * share)));
        }
    }
}

void PaintGlow(Layer& layer) {
    const Paint paint = layer.NextTone().light.Faded(layer.words.Number("alpha", 0.8f));
    const Box& box = layer.box;
    for (int y = 0; y < int(box.height); ++y) {
        for (int x = 0; x < int(box.width); ++x) {
            const float across = (float(x) + 0.5f) / box.width * 2 - 1,
                        down = (float(y) + 0.5f) / box.height * 2 - 1;
            const float share = std::max(1 - std::hypot(across, down), 0.0f);
            layer.canvas.Over(int(box.x) + x, int(box.y) + y, paint.Faded(share * share));
        }
    }
}

void PaintRays(Layer& layer) {
    const float count = std::max(layer.words.Number("count", 12), 1.0f);
    const float middleX = layer.box.width / 2, middleY = layer.box.height / 2;
    const float reach = std::hypot(middleX, middleY);
    PaintAtop(layer, [&](float x, float y) {
        const float distance = std::hypot(x - middleX, y - middleY);
        const float turn = std::atan2(y - middleY, x - middleX) / (2 * std::numbers::pi_v<float>)*count;
        const float fromEdge =
            (0.25f - ToNearest(turn, 1)) * distance * 2 * std::numbers::pi_v<float> / count;
        return std::clamp(fromEdge + 0.5f, 0.0f, 1.0f) * (1 - 0.7f * distance / reach);
    });
}

void PaintDots(Layer& layer) {
    const float step = Step(layer, 24);
    PaintAtop(layer, [&](float x, float y) {
        const float row = std::round(y / step);
        const float shift = int(row) % 2 == 0 ? 0 : step / 2;
        return Edge(std::hypot(ToNearest(x + shift, step), ToNearest(y, step)), step * 0.16f);
    });
}

void PaintStripes(Layer& layer) {
    const float step = Step(layer, 28);
    PaintAtop(layer, [&](float x, float y) { return Edge(ToNearest(x + y, step) * 0.7071f, step * 0.18f); });
}

void PaintDiamonds(Layer& layer) {
    const float step = Step(layer, 48);
    PaintAtop(layer, [&](float x, float y) {
        const bool isOdd = (int(std::floor((x + y) / step)) + int(std::floor((x - y) / step))) % 2 != 0;
        return isOdd ? 1.0f : 0.0f;
    });
}

void PaintBricks(Layer& layer) {
    const float step = Step(layer, 26);
    PaintAtop(layer, [&](float x, float y) {
        const float shift = int(y / step) % 2 == 0 ? 0 : step;
        return std::max(Edge(ToNearest(y, step), 1.2f), Edge(ToNearest(x + shift, step * 2), 1.2f));
    });
}

}  // namespace packer
