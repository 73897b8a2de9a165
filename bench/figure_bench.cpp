// What the figures of a battle cost: 20 heroes and monsters that all fight. Our own work is measured without
// filling pixels (poses, draw calls); the baseline is the same frame with its pixels.
#include <benchmark/benchmark.h>

#include <filesystem>

#include "engine/draw/painter.h"
#include "engine/figure/figure_views.h"
#include "engine/files/bundle.h"
#include "engine/scene/engine.h"
#include "engine/scene/node.h"
#include "engine/scene/scene.h"
#include "engine/scene/template.h"
#include "engine/ui/scene_view.h"

namespace {

using namespace engine;

constexpr int FIGURES = 20;
constexpr double FRAME_SECONDS = 1.0 / 60;

// Sets the fighters in four rows of five. A skeleton that can't be loaded leaves its place empty;
// without the bundle, nothing is made at all.
void ShowFighters() {
    const auto bundle = Bundle::Open(std::filesystem::path(CONTENT_FOLDER) /
                                     "AssetBundles_BuildIn/Android.ab/ab_battle_animations.ab");
    // Leaves the scene without roots, which FightOfTwentyFigures takes as its sign to skip.
    if (!bundle) return;
    Node* page = (*Template::Parse("Page.prefab", "<Node anchors='fill'><Canvas/></Node>"))->Instantiate();
    for (int i = 0; i < FIGURES; ++i) {
        // Numbers 3, 7, 11, 15 and 19 are monsters, the other 15 are warriors. As these five are
        // odd, all monsters get "Move" below.
        const auto skeleton = SkeletonData::Load(**bundle, i % 4 == 3 ? "monster_2" : "hero_warrior");
        if (!skeleton) continue;
        Node* fighter = page->CreateChild("fighter");
        // The division of i by 5 is one of integers and gives the row: number 7 stands in column 2
        // of row 1, at (0, -150).
        fighter->SetAnchoredPosition({float(i % 5) * 140 - 280, float(i / 5) * 250 - 400});
        auto* figure = fighter->Add<CanvasFigure>();
        figure->SetSkeleton(*skeleton);
        figure->SetAnimation(i % 2 == 0 ? "Attack" : "Move");
    }
}

void FightOfTwentyFigures(benchmark::State& state, std::unique_ptr<Painter> painter) {
    Engine engine;
    SceneView view(engine.GetScene());
    int64_t pictures = 0;
    // The callback holds references to the view, the painter and the count, so all three must live
    // as long as frames are run. A frame in which nothing was drawn adds no pictures.
    engine.GetDrawStage().Add([&] {
        if (view.Draw(*painter)) {
            pictures += painter->CountDrawn();
            painter->Present();
        }
    });
    ShowFighters();
    if (engine.GetScene().GetRoots().empty()) return state.SkipWithError("the figures aren't packed");
    for (int i = 0; i < 3; ++i) engine.Frame(FRAME_SECONDS);  // pictures are made
    // The frames before the measurement have counted too; without this they would raise the
    // average.
    pictures = 0;
    for (auto _ : state) engine.Frame(FRAME_SECONDS);
    // The average for one frame: 2000 pictures in 100 frames give 20.
    state.counters["pictures"] = double(pictures) / double(state.iterations());
}

void FrameOf20Figures(benchmark::State& state) {
    FightOfTwentyFigures(state, Painter::ForMeasuring(750, 1334));
}
BENCHMARK(FrameOf20Figures)->Unit(benchmark::kMicrosecond);

void FrameOf20FiguresWithPixels(benchmark::State& state) {
    FightOfTwentyFigures(state, Painter::ForPicture(750, 1334));
}
BENCHMARK(FrameOf20FiguresWithPixels)->Unit(benchmark::kMicrosecond);

}  // namespace
