// How smoothly the longest list scrolls: 10,000 items with a picture and a text each, flung from end to end
// without filling pixels. The limit is a share of a frame of a sixtieth of a second; the baseline is the
// frame of a page that holds as many cells and doesn't scroll.
#include <benchmark/benchmark.h>
#include <fmt/format.h>

#include <algorithm>
#include <chrono>

#include "engine/base/virtual_device.h"
#include "engine/draw/painter.h"
#include "engine/scene/component_type.h"
#include "engine/scene/engine.h"
#include "engine/scene/node.h"
#include "engine/scene/template.h"
#include "engine/ui/canvas.h"
#include "engine/ui/scene_view.h"
#include "engine/ui/text.h"
#include "ui/collection/collection_view.h"
#include "ui/collection/collection_view_flow_layout.h"

namespace {

using namespace game;
using Clock = std::chrono::steady_clock;

constexpr int ITEMS = 10'000;
constexpr double FRAME_SECONDS = 1.0 / 60;
// Measure turns the sign around and sets 6000, which is 100 units in a frame of a sixtieth of a
// second, nearly one cell of 110.
constexpr float FLING = -6000;  // units a second

class BenchCell : public CollectionViewCell {
  public:
    void Show(int row) {
        // Looked up at the first Show and then kept, since one cell shows many rows while the list
        // scrolls.
        if (!m_text) m_text = GetNode().Find<engine::Text>("text");
        m_text->SetText(fmt::format("Item {}", row));
    }

  private:
    engine::Ref<engine::Text> m_text;
};
// The name must match the tag in the cell's template below.
const engine::RegisterComponent s_cell = engine::ComponentFields<BenchCell>("BenchCell");

// Serves the list as its source and its delegate at once, so Init gets the same address twice. The
// draw callback holds it as well, so a List must not be moved.
class List : public ICollectionViewDataSource, public ICollectionViewDelegateFlowLayout {
  public:
    explicit List(engine::Vec2 cell) : cell(cell) {
        device.facts.builtInFolder = CONTENT_FOLDER;
        engine.GetDrawStage().Add([this] { view.Draw(*painter); });
        engine::Node* page = engine::Node::Create("page");
        page->Add<engine::Canvas>();
        engine::Node* area = page->CreateChild("CollectionView");
        area->SetSizeDelta({700, 1200});
        area->CreateChild("ReusablePool");
        engine::Node* content = area->CreateChild("Content");
        // Anchor and pivot are both the upper left corner, so the content keeps its top in place
        // when its height changes.
        content->SetAnchors({0, 1}, {0, 1});
        content->SetPivot({0, 1});
        content->SetSizeDelta({700, 1200});
        list = area->Add<CollectionView>();
        list->showDragShadow = false;
        list->SetContent(content);
        list->SetHorizontal(false);
        list->Init(std::make_unique<CollectionViewFlowLayout>(), this, this);
        const auto cellTemplate =
            engine::Template::Parse("Cell.prefab",
                                    "<Node><Image/><BenchCell/><Node name='text' anchors='fill'><Text "
                                    "size='24' color='#000000'/></Node></Node>");
        // Must be registered before the first frame, as CellForItemAtIndexPath asks for cells by
        // this name.
        list->RegisterTemplateForCell("CELL", *cellTemplate);
        for (int i = 0; i < 3; ++i) engine.Frame(FRAME_SECONDS);
    }

    int NumberOfSections(CollectionView&) override { return 1; }
    int NumberOfItemsInSection(int, CollectionView&) override { return ITEMS; }
    // The cast isn't checked: it holds because the template registered as "CELL" carries a
    // BenchCell. A cell may come back with the text of another row, so Show sets it each time.
    CollectionViewCell* CellForItemAtIndexPath(IndexPath path, CollectionView& collection) override {
        auto* shown =
            static_cast<BenchCell*>(collection.DequeueReusableCellWithReuseIdentifier("CELL", path));
        shown->Show(path.row);
        return shown;
    }
    // All items are equally large. In a width of 700, cells of 690 stand one below the other,
    // while those of 120 fit at most five to a row.
    engine::Vec2 SizeForItemAtIndexPath(CollectionView&, CollectionViewLayout&, IndexPath) override {
        return cell;
    }

    // Takes its own time for each frame, because the library reports averages and Measure needs
    // the slow frames one by one.
    double TimeFrame() {
        const auto start = Clock::now();
        engine.Frame(FRAME_SECONDS);
        return std::chrono::duration<double, std::milli>(Clock::now() - start).count();
    }

    engine::Vec2 cell;
    engine::VirtualDevice device;
    engine::DeviceScope scope{device};
    std::unique_ptr<engine::Painter> painter = engine::Painter::ForMeasuring(750, 1334);
    engine::Engine engine;
    engine::SceneView view{engine.GetScene()};
    CollectionView* list = nullptr;
};

void Measure(benchmark::State& state, bool isFlung) {
    List shown({690, 110});
    std::vector<double> times;
    for (auto _ : state) {
        // Set again before each frame, so the list doesn't slow down and all frames carry the same
        // load.
        if (isFlung) shown.list->SetVelocity({0, -FLING});
        times.push_back(shown.TimeFrame());
    }
    std::sort(times.begin(), times.end());
    // With 2000 frames this is index 1980 of the sorted times, so only 19 frames come after it.
    state.counters["99%_ms"] = times[times.size() * 99 / 100];
    // Shows how many cells the content holds at the end, to compare with the 10,000 items.
    state.counters["cells"] = double(shown.list->GetContent()->GetChildCount());
}

void FlingTenThousandItems(benchmark::State& state) { Measure(state, true); }
BENCHMARK(FlingTenThousandItems)->Iterations(2000)->Unit(benchmark::kMillisecond);

void RestOnTenThousandItems(benchmark::State& state) { Measure(state, false); }
BENCHMARK(RestOnTenThousandItems)->Iterations(2000)->Unit(benchmark::kMillisecond);

// Small cells put more of them on the screen than the single column of the other two benchmarks,
// so a reload has more to fill.
void ReloadGridOfTenThousandItems(benchmark::State& state) {
    List shown({120, 120});
    for (auto _ : state) {
        shown.list->ReloadData();
        shown.engine.Frame(FRAME_SECONDS);  // in which it is done
    }
}
BENCHMARK(ReloadGridOfTenThousandItems)->Unit(benchmark::kMillisecond);

}  // namespace
