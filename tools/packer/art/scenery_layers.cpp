#include "packer/art/scenery_layers.h"

#include <numbers>
#include <random>

#include "packer/art/drawing.h"

namespace packer {
namespace {

// Chance that falls alike in every run.
class Seed {
  public:
    explicit Seed(Layer& layer) : m_engine(uint32_t(layer.words.Number("seed", 1) * 7919)) {}
    float Between(float from, float to) { return from + (to - from) * float(m_engine() % 100000) / 100000; }

  private:
    std::minstd_rand m_engine;
};

// The height of a line of hills at any place, from some long waves and some short ones.
class Ridge {
  public:
    Ridge(Seed& seed, float rough) {
        for (float length = 520; length > 60; length /= 1.9f) {
            m_waves.push_back({length, seed.Between(0, 6.28f), rough * length / 800});
            m_height += m_waves.back().height;
        }
    }
    // Pixels below the highest point there can be.
    float At(float x) const {
        float sum = m_height;
        for (const Wave& wave : m_waves) sum += wave.height * std::sin(x / wave.length * 6.28f + wave.start);
        return sum;
    }

  private:
    struct Wave {
        float length, start, height;
    };
    std::vector<Wave> m_waves;
    float m_height = 0;
};

void PaintTree(Layer& layer, const Tone& crown, const Tone& trunk, float x, float ground, float size) {
    const FrameStyle wood{.shape = Shape::Kind::Rounded, .radius = 2, .line = 2};
    const FrameStyle leaves{.shape = Shape::Kind::Oval, .line = 2, .rim = 4};
    PaintFrame(layer.canvas, wood, trunk,
               {x - size * 0.07f, ground - size * 0.4f, size * 0.14f, size * 0.45f});
    PaintFrame(layer.canvas, leaves, crown, {x - size * 0.34f, ground - size, size * 0.68f, size * 0.72f});
}

void PaintCloud(Layer& layer, const Tone& tone, float alpha, Seed& seed, float x, float base, float size) {
    struct Puff {
        float x, radius, middle;
    };
    std::vector<Puff> puffs;
    for (float at = -0.8f; at <= 0.81f; at += 0.4f) {
        const float radius = size * (0.42f - 0.25f * std::abs(at)) * seed.Between(0.8f, 1.15f);
        // The outer ones stand on the cloud's base, the inner ones are cut off by it.
        puffs.push_back({x + at * size, radius, base - radius * (0.55f + 0.56f * std::abs(at))});
    }
    for (int py = int(base - size); py < int(base) + 2; ++py) {
        for (int px = int(x - size * 1.2f); px < int(x + size * 1.2f); ++px) {
            float cover = 0, height = 0;
            for (const Puff& puff : puffs) {
                const float distance = std::hypot(float(px) - puff.x, float(py) - puff.middle) - puff.radius;
                cover = std::max(cover, std::clamp(0.5f - distance, 0.0f, 1.0f));
                if (distance < 0)
                    height = std::max(height, (puff.middle + puff.radius - float(py)) / (2 * puff.radius));
            }
            cover *= std::clamp(base - float(py), 0.0f, 1.0f);
            layer.canvas.Over(px, py, Mix(tone.shade, tone.light, height * 1.3f).Faded(cover * alpha));
        }
    }
}

}  // namespace

void PaintHills(Layer& layer) {
    Tone tone = layer.NextTone();
    const Tone trunk = layer.kit.palette.Find("wood").IsOk() ? *layer.kit.palette.Find("wood") : tone;
    Seed seed(layer);
    const Ridge ridge(seed, layer.words.Number("rough", 40));
    const Box& box = layer.box;
    const int trees = int(std::clamp(layer.words.Number("trees", 0), 0.0f, 200.0f));
    for (int i = 0; i < trees; ++i) {
        const float x = box.x + box.width * (float(i) + seed.Between(0.1f, 0.9f)) / float(trees);
        PaintTree(layer, tone, trunk, x, box.y + ridge.At(x) + 8, seed.Between(46, 84));
    }
    for (int x = int(box.x); x < int(box.x + box.width); ++x) {
        const float top = box.y + ridge.At(float(x));
        for (int y = int(top) - 1; y < int(box.y + box.height); ++y) {
            const float below = float(y) - top;
            const float depth = (float(y) - box.y) / box.height;
            const Paint land =
                Mix(Mix(tone.base, tone.light, 0.35f), Mix(tone.base, tone.shade, 0.8f), depth);
            const Paint paint = Mix(tone.light, land, (below - 5) / 5);  // light lies on the very edge
            layer.canvas.Over(x, y, paint.Faded(std::clamp(below + 0.5f, 0.0f, 1.0f)));
        }
    }
}

void PaintClouds(Layer& layer) {
    const Tone tone = layer.NextTone();
    Seed seed(layer);
    const float alpha = layer.words.Number("alpha", 0.9f), size = layer.words.Number("size", 90);
    const int count = int(std::clamp(layer.words.Number("count", 4), 0.0f, 100.0f));
    const Box& box = layer.box;
    for (int i = 0; i < count; ++i) {
        const float x = box.x + box.width * (float(i) + seed.Between(0.2f, 0.8f)) / float(count);
        const float base =
            box.y + (count == 1 ? box.height * 0.85f : seed.Between(0.15f, 0.95f) * box.height);
        PaintCloud(layer, tone, alpha, seed, count == 1 ? box.x + box.width / 2 : x, base,
                   size * (count == 1 ? 1 : seed.Between(0.6f, 1.2f)));
    }
}

void PaintStars(Layer& layer) {
    const Paint paint = layer.NextTone().light;
    Seed seed(layer);
    const int count = int(std::clamp(layer.words.Number("count", 60), 0.0f, 5000.0f));
    for (int i = 0; i < count; ++i) {
        const float x = layer.box.x + seed.Between(0, layer.box.width),
                    y = layer.box.y + seed.Between(0, layer.box.height);
        const float radius = seed.Between(0.8f, 2.6f), strength = seed.Between(0.3f, 1);
        for (int py = int(y - radius) - 1; py <= int(y + radius) + 1; ++py)
            for (int px = int(x - radius) - 1; px <= int(x + radius) + 1; ++px)
                layer.canvas.Over(
                    px, py,
                    paint.Faded(
                        strength *
                        std::clamp(radius + 0.5f - std::hypot(float(px) - x, float(py) - y), 0.0f, 1.0f)));
    }
}

void PaintWaves(Layer& layer) {
    const Paint paint = layer.NextTone().light.Faded(layer.words.Number("alpha", 0.5f));
    const float step = std::max(layer.words.Number("step", 26), 6.0f);
    Seed seed(layer);
    const Box& box = layer.box;
    for (float y = box.y + step / 2; y < box.y + box.height; y += step) {
        for (float x = box.x + seed.Between(0, 80); x < box.x + box.width; x += seed.Between(90, 190)) {
            const float half = seed.Between(14, 34);
            for (int px = int(x - half); px <= int(x + half); ++px) {
                const float along = (float(px) - x) / half;
                const float middle = y + 3 * along * along, thick = 2.4f * (1 - along * along);
                for (int py = int(middle) - 3; py <= int(middle) + 4; ++py)
                    layer.canvas.Atop(
                        px, py, paint.Faded(std::clamp(thick - std::abs(float(py) - middle), 0.0f, 1.0f)));
            }
        }
    }
}

void PaintGrass(Layer& layer) {
    const Tone tone = layer.NextTone();
    Seed seed(layer);
    const int count = int(std::clamp(layer.words.Number("count", 40), 0.0f, 5000.0f));
    for (int i = 0; i < count; ++i) {
        const float x = layer.box.x + seed.Between(0, layer.box.width),
                    y = layer.box.y + seed.Between(0, layer.box.height);
        const float height = seed.Between(7, 15);
        for (int blade = -1; blade <= 1; ++blade) {
            for (float up = 0; up < height; up += 0.5f) {
                const float lean = float(blade) * (3 + up * up / height * 0.6f);
                layer.canvas.Atop(int(x + lean), int(y - up * (blade == 0 ? 1.25f : 0.9f)),
                                  Mix(tone.shade, tone.light, up / height).Faded(0.5f));
            }
        }
    }
}

void PaintPath(Layer& layer) {
    const Tone tone = layer.NextTone();
    const Box& box = layer.box;
    const float half = layer.words.Number("width", 60) / 2, sway = layer.words.Number("sway", box.width / 4);
    const float turn = layer.words.Number("bends", 3) * std::numbers::pi_v<float> / box.height;
    for (int y = 0; y < int(box.height); ++y) {
        const float middle = box.width / 2 + sway * std::sin(float(y) * turn);
        // Where the path runs aslant, it is wider from left to right.
        const float slope = sway * turn * std::cos(float(y) * turn);
        const float stretch = std::sqrt(1 + slope * slope);
        for (int x = 0; x < int(box.width); ++x) {
            const float fromEdge = half - std::abs(float(x) - middle) / stretch;
            if (fromEdge < -4) continue;
            const Paint paint = fromEdge < 0 ? tone.shade : Mix(tone.light, tone.base, fromEdge / 8);
            layer.canvas.Over(int(box.x) + x, int(box.y) + y,
                              paint.Faded(std::clamp(fromEdge + 4, 0.0f, 1.0f)));
        }
    }
}

}  // namespace packer
