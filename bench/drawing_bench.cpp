// How long sprites and texts take to be made for the screen, beside the plain copy of as many pixels.
#include <benchmark/benchmark.h>

#include <cstring>

#include "engine/base/virtual_device.h"
#include "engine/draw/resample.h"
#include "engine/draw/text_layout.h"

namespace {

using namespace engine;

// An opaque square with edges of 40 on each side, so a size above 80 is needed to leave a middle
// that can stretch.
Sprite MakeFrame(int size) {
    Pixels pixels = MakePixels(size, size);
    // Every fourth byte is the alpha and stays 255. The others vary by wrapping at 256, as byte 37
    // does: 37 * 7 = 259 becomes 3.
    for (size_t i = 0; i < pixels.bytes.size(); ++i) pixels.bytes[i] = uint8_t(i % 4 == 3 ? 255 : i * 7);
    return {"frame", std::make_shared<Picture>(std::move(pixels)), 0, 0, size, size, {40, 40, 40, 40}};
}

// The edges take 80 of each direction, so a middle of 48 by 48 grows to 620 by 1020.
void SlicedPanel(benchmark::State& state) {
    const Sprite frame = MakeFrame(128);
    for (auto _ : state)
        benchmark::DoNotOptimize(
            MakeSprite(frame, {.mode = ImageMode::Sliced, .width = 700, .height = 1100}));
}
BENCHMARK(SlicedPanel)->Unit(benchmark::kMicrosecond);

// The height stays at 100, so the middle only grows in width, from 20 to 190.
void SlicedButton(benchmark::State& state) {
    const Sprite frame = MakeFrame(100);
    for (auto _ : state)
        benchmark::DoNotOptimize(MakeSprite(frame, {.mode = ImageMode::Sliced, .width = 270, .height = 100}));
}
BENCHMARK(SlicedButton)->Unit(benchmark::kMicrosecond);

// Without a mode the default one applies. The picture shrinks in width, from 1024 to 750, and
// grows in height, from 1024 to 1334.
void ScaledBackground(benchmark::State& state) {
    const Sprite frame = MakeFrame(1024);
    for (auto _ : state) benchmark::DoNotOptimize(MakeSprite(frame, {.width = 750, .height = 1334}));
}
BENCHMARK(ScaledBackground)->Unit(benchmark::kMicrosecond);

// As a page does when it opens: best fit for some, an outline for others.
void SixtyLabels(benchmark::State& state) {
    // Declared before its scope, which refers to it, so that it is also destroyed after it.
    VirtualDevice device;
    const DeviceScope scope(device);
    device.facts.builtInFolder = CONTENT_FOLDER;
    const char* const texts[] = {"Level 12", "Collect <color=#ffcc00>1.25M</color> before midnight",
                                 "Upgrade",
                                 "A longer line of plain text that has to wrap in its narrow box."};
    for (auto _ : state)
        for (int i = 0; i < 60; ++i) {
            // Of the 60 labels, 20 are fitted, 15 outlined and 5 both (0, 12, 24, 36 and 48). The
            // outline and the text both go by i % 4, so only "Level 12" gets an outline.
            const TextStyle style{.size = 26, .isBestFit = i % 3 == 0, .outline = i % 4 == 0 ? 2.0f : 0.0f};
            const TextLayout layout(texts[i % 4], style, {220, 80});
            benchmark::DoNotOptimize(layout.Draw(1, layout.GetInkRect()));
        }
}
BENCHMARK(SixtyLabels)->Unit(benchmark::kMicrosecond);

void CopyOfABackground(benchmark::State& state) {
    // 4,002,000 bytes, as many as ScaledBackground makes. Each copy also pays for its own memory.
    const std::vector<uint8_t> from(750 * 1334 * 4, 100);
    for (auto _ : state) benchmark::DoNotOptimize(std::vector<uint8_t>(from));
}
BENCHMARK(CopyOfABackground)->Unit(benchmark::kMicrosecond);

}  // namespace
