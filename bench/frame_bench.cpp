// Our own work for a frame of a full page, without filling pixels: hooks, layout, sorting and draw calls.
#include <benchmark/benchmark.h>
#include <fmt/format.h>

#include "engine/base/virtual_device.h"
#include "engine/draw/painter.h"
#include "engine/scene/engine.h"
#include "engine/scene/node.h"
#include "engine/ui/canvas.h"
#include "engine/ui/image.h"
#include "engine/ui/layouts.h"
#include "engine/ui/scene_view.h"
#include "engine/ui/text.h"

namespace {

using namespace engine;

constexpr int ROWS = 30, COLUMNS = 10;  // 300 elements, 60 of them texts
constexpr double FRAME_SECONDS = 1.0 / 60;

// Pushes the elements of its row apart and together again.
class Breathing : public Component {
  public:
    void OnFrame() override {
        const float phase = float(Engine::Current().GetTime());
        GetNode().Get<RowLayout>()->SetSpacing(4 + 3 * std::sin(phase));
        GetNode().SetAnchoredPosition({10 * std::cos(phase), GetNode().GetAnchoredPosition().y});
    }
};

SpriteRef MakeSheetSprite() {
    Pixels pixels{64, 64, std::vector<uint8_t>(64 * 64 * 4, 200)};
    Sprite sprite{"panel", std::make_shared<Picture>(std::move(pixels)), 0, 0, 64, 64, {12, 12, 12, 12}};
    return std::make_shared<const Sprite>(std::move(sprite));
}

class Page {
  public:
    explicit Page(bool isMoving) {
        device.facts.builtInFolder = CONTENT_FOLDER;
        Node* page = Node::Create("page");
        page->Add<Canvas>();
        page->Add<CanvasScaler>();
        const SpriteRef sprite = MakeSheetSprite();
        for (int row = 0; row < ROWS; ++row) {
            Node* line = page->CreateChild("row");
            line->SetSizeDelta({740, 40});
            line->SetAnchoredPosition({0, 640 - 43.0f * float(row)});
            line->Add<RowLayout>();
            if (isMoving) line->Add<Breathing>();
            for (int column = 0; column < COLUMNS; ++column)
                FillCell(*line->CreateChild("cell"), row, column, sprite);
        }
        engine.GetDrawStage().Add([this] { view.Draw(*painter); });
        for (int i = 0; i < 3; ++i) engine.Frame(FRAME_SECONDS);  // texts are set, sprites are made
    }

    VirtualDevice device;
    DeviceScope scope{device};
    Engine engine;
    SceneView view{engine.GetScene()};
    std::unique_ptr<Painter> painter = Painter::ForMeasuring(750, 1334);

  private:
    static void FillCell(Node& cell, int row, int column, const SpriteRef& sprite) {
        if (column % 5 == 0) {
            auto* text = cell.Add<Text>();
            text->SetText(fmt::format("Level <color=#ffcc00>{}</color>", row * COLUMNS + column));
            text->SetFontSize(20);
            return;
        }
        auto* image = cell.Add<Image>();
        image->SetSprite(sprite);
        image->SetMode(ImageMode::Sliced);
    }
};

void FrameOf300MovingElements(benchmark::State& state) {
    Page page(true);
    for (auto _ : state) page.engine.Frame(FRAME_SECONDS);
    state.counters["drawn"] = page.painter->CountDrawn();
}
BENCHMARK(FrameOf300MovingElements)->Unit(benchmark::kMicrosecond);

void FrameOf300ElementsAtRest(benchmark::State& state) {
    Page page(false);
    for (auto _ : state) page.engine.Frame(FRAME_SECONDS);
}
BENCHMARK(FrameOf300ElementsAtRest)->Unit(benchmark::kMicrosecond);

}  // namespace
