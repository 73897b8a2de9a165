// What a full page costs: opening it, moving all of it, and leaving it alone. Our own work is measured
// without filling pixels (hooks, layout, sorting, draw calls); the baselines are the same frame with its
// pixels, and the bare reading of the page's template.
#include <benchmark/benchmark.h>
#include <fmt/format.h>

#include <atomic>
#include <cstdlib>
#include <new>
#include <pugixml.hpp>

#include "engine/base/virtual_device.h"
#include "engine/draw/painter.h"
#include "engine/scene/asset_finder.h"
#include "engine/scene/component_type.h"
#include "engine/scene/engine.h"
#include "engine/scene/node.h"
#include "engine/scene/scene.h"
#include "engine/scene/template.h"
#include "engine/ui/image.h"
#include "engine/ui/layouts.h"
#include "engine/ui/scene_view.h"

// Atomic because the operators below serve the whole program, whatever thread allocates.
static std::atomic<int64_t> s_allocations;

// Replaces the global operator, so that RunFrames can tell how often a frame allocates. The
// standard array form calls this one and is counted with it.
void* operator new(size_t size) {
    ++s_allocations;
    // malloc may answer a size of 0 with null, which would be taken for a lack of memory below,
    // while new must return a valid pointer even then.
    void* memory = std::malloc(std::max<size_t>(size, 1));
    if (!memory) throw std::bad_alloc();
    return memory;
}
// Memory from the operator above comes from malloc, so both forms of delete must give it back with
// free.
void operator delete(void* memory) noexcept { std::free(memory); }
void operator delete(void* memory, size_t) noexcept { std::free(memory); }

namespace {

using namespace engine;

constexpr int ROWS = 30, COLUMNS = 10;  // 300 elements, 60 of them texts
constexpr double FRAME_SECONDS = 1.0 / 60;

// Pushes the elements of its row apart and together again.
class Breathing : public Component {
  public:
    // The spacing swings between 1 and 7 and the row between -10 and 10 sideways, so layout has
    // work in every frame. The height is read back and kept, as it holds the rows apart.
    void OnFrame() override {
        const float phase = float(Engine::Current().GetTime());
        // The RowLayout must sit on the same node; WritePage puts it there.
        GetNode().Get<RowLayout>()->SetSpacing(4 + 3 * std::sin(phase));
        GetNode().SetAnchoredPosition({10 * std::cos(phase), GetNode().GetAnchoredPosition().y});
    }
};
// Runs before main, so the name is known when a page is parsed. It must match the tag that
// WritePage writes.
const RegisterComponent s_breathing = ComponentFields<Breathing>("BenchBreathing");

std::string WritePage(bool isMoving) {
    std::string xml = "<Node anchors='fill'><Canvas/><CanvasScaler/>";
    for (int row = 0; row < ROWS; ++row) {
        // Rows are 40 high and 43 apart, from 640 for the first down to -607 for the thirtieth.
        xml += fmt::format("<Node name='row' size='740 40' position='0 {}'><RowLayout/>", 640 - 43 * row);
        if (isMoving) xml += "<BenchBreathing/>";
        // Columns 0 and 5 hold texts, the other eight pictures.
        for (int column = 0; column < COLUMNS; ++column)
            xml += column % 5 == 0
                       ? fmt::format("<Node name='level'><Text text='Level {}' size='20'/></Node>", row)
                       : "<Node name='icon'><Image sprite='panel' mode='sliced'/></Node>";
        xml += "</Node>";
    }
    return xml + "</Node>";
}

// A page with all that it needs to be shown, which also answers the engine's search for assets.
// The engine and the draw callback hold its address, so it must not be moved. The order of the
// members matters: the device comes before its scope, and the engine before the view of its scene.
class Page : public AssetFinder {
  public:
    explicit Page(bool isMoving, std::unique_ptr<Painter> painter = Painter::ForMeasuring(750, 1334))
        : xml(WritePage(isMoving)), painter(std::move(painter)) {
        device.facts.builtInFolder = CONTENT_FOLDER;
        engine.SetAssets(this);
        engine.GetDrawStage().Add([this] {
            // Inside the constructor, the bare name means the parameter, which has already been
            // moved from; hence this->painter.
            if (view.Draw(*this->painter)) this->painter->Present();
        });
    }

    void Show() {
        GetTemplate()->Instantiate();
        for (int i = 0; i < 3; ++i) engine.Frame(FRAME_SECONDS);  // texts are set, sprites are made
    }
    // Parses the text anew at each call, so OpenPageOf300Elements measures the parse as well. The
    // result is used unchecked, so the text must be a valid template.
    std::shared_ptr<const Template> GetTemplate() const { return *Template::Parse("Page.prefab", xml); }

    // Any name gets the same panel, even an empty one.
    SpriteRef FindSprite(std::string_view) override { return m_sprite; }
    std::shared_ptr<const Template> FindTemplate(std::string_view) override { return nullptr; }

    std::string xml;
    VirtualDevice device;
    DeviceScope scope{device};
    Engine engine;
    SceneView view{engine.GetScene()};
    std::unique_ptr<Painter> painter;

  private:
    // A picture of 64 by 64 with all bytes at 200, thus also slightly transparent. Edges of 12
    // leave a middle of 40 to stretch.
    SpriteRef m_sprite = std::make_shared<const Sprite>(
        Sprite{"panel", std::make_shared<Picture>(Pixels{64, 64, PixelBytes(64 * 64 * 4, 200)}), 0, 0, 64, 64,
               Edges{12, 12, 12, 12}});
};

// Besides the time, reports allocations for each frame: 600 more after 200 frames give 3. What
// Show allocates comes before the first reading and doesn't count.
void RunFrames(benchmark::State& state, Page& page) {
    page.Show();
    const int64_t before = s_allocations;
    for (auto _ : state) page.engine.Frame(FRAME_SECONDS);
    state.counters["allocations"] = double(s_allocations - before) / double(state.iterations());
}

void FrameOf300MovingElements(benchmark::State& state) {
    Page page(true);
    RunFrames(state, page);
}
BENCHMARK(FrameOf300MovingElements)->Unit(benchmark::kMicrosecond);

void FrameOf300MovingElementsWithPixels(benchmark::State& state) {
    Page page(true, Painter::ForPicture(750, 1334));
    RunFrames(state, page);
}
BENCHMARK(FrameOf300MovingElementsWithPixels)->Unit(benchmark::kMicrosecond);

// Forty panels, drawn anew each frame: in colours that fade, or in one that stays.
void FrameOfTintedPanels(benchmark::State& state, bool isFading) {
    // Show isn't called, so this page lends only its engine, painter and sprite, and the forty
    // panels are alone in the scene.
    Page page(false, Painter::ForPicture(750, 1334));
    Node* canvas = (*Template::Parse("Page.prefab", "<Node anchors='fill'><Canvas/></Node>"))->Instantiate();
    std::vector<Image*> panels;
    for (int i = 0; i < 40; ++i) {
        Node* panel = canvas->CreateChild("panel");
        // Ten rows of four: panel 7 is in column 3 of row 1, at (270, -470).
        panel->SetAnchoredPosition({float(i % 4) * 180 - 270, float(i / 4) * 130 - 600});
        panel->SetSizeDelta({170, 120});
        panels.push_back(panel->Add<Image>());
        panels.back()->SetSprite(page.FindSprite(""));
        panels.back()->SetMode(ImageMode::Sliced);
    }
    int shade = 0;
    for (auto _ : state) {
        for (Image* panel : panels) {
            panel->SetTint({uint8_t(shade), uint8_t(shade >> 8), 200});
            // Grows by 1 for each panel, not each frame, so no two panels of a frame share a
            // colour while fading. The low byte is the red and the next one the green: 300 gives
            // 44 and 1. When staying, false adds 0.
            shade += isFading;
        }
        // Has the canvas drawn also where the tints stay the same, so both cases can be compared.
        canvas->MarkChanged();
        page.engine.Frame(FRAME_SECONDS);
    }
}
BENCHMARK_CAPTURE(FrameOfTintedPanels, fading, true)->Unit(benchmark::kMicrosecond);
BENCHMARK_CAPTURE(FrameOfTintedPanels, staying, false)->Unit(benchmark::kMicrosecond);

void FrameOf300ElementsAtRest(benchmark::State& state) {
    Page page(false);
    RunFrames(state, page);
}
BENCHMARK(FrameOf300ElementsAtRest)->Unit(benchmark::kMicrosecond);

void OpenPageOf300Elements(benchmark::State& state) {
    Page page(false);
    for (auto _ : state) {
        Node* shown = page.GetTemplate()->Instantiate();
        // Lays the page out without a whole frame, so drawing isn't part of the figure.
        page.engine.GetScene().UpdateLayout();
        // Destroy only marks the page and DestroyMarked removes it. Without both, pages would pile
        // up and each layout would take longer than the last.
        state.PauseTiming();
        shown->Destroy();
        page.engine.GetScene().DestroyMarked();
        state.ResumeTiming();
    }
}
BENCHMARK(OpenPageOf300Elements)->Unit(benchmark::kMicrosecond);

void ReadXmlOf300Elements(benchmark::State& state) {
    const std::string xml = WritePage(false);
    for (auto _ : state) {
        pugi::xml_document document;
        // load_buffer works on a copy of its own, so the same text can be read again in each
        // iteration.
        benchmark::DoNotOptimize(document.load_buffer(xml.data(), xml.size()));
    }
}
BENCHMARK(ReadXmlOf300Elements)->Unit(benchmark::kMicrosecond);

}  // namespace
