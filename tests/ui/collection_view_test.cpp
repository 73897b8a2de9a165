/*
 * Checks the collection view together with its flow layout: where items and headers are placed,
 * which cells exist, and how the list scrolls. The fixture is both data source and layout
 * delegate, and answers from its own fields. A test therefore fills sections, spacings and header
 * first and then calls Show(), which builds the list and runs one frame. Later changes to the data
 * need ReloadData() and another frame. Time passes only through engine.Frame(), so speeds and
 * springs come out the same on every run.
 */
#include "ui/collection/collection_view.h"

#include "engine/base/virtual_device.h"
#include "engine/input/pointer.h"
#include "engine/scene/component_type.h"
#include "engine/scene/engine.h"
#include "engine/scene/scene.h"
#include "engine/scene/template.h"
#include "engine/ui/canvas.h"
#include "ui/collection/cell_grid.h"
#include "ui/collection/collection_view_flow_layout.h"

namespace game {
namespace {

using engine::Node;
using engine::Rect;
using engine::Vec2;
using testing::ElementsAre;

// A list in a viewport of 640 x 1000 whose sizes a test sets before it calls Show().
class CollectionViewTest : public testing::Test,
                           public ICollectionViewDataSource,
                           public ICollectionViewDelegateFlowLayout {
  protected:
    // Each call builds another page and points list at the newest one, so a test may call it
    // repeatedly with other sizes.
    void Show(ScrollDirection direction = ScrollDirection::Vertical) {
        Node* page = Node::Create("page");
        page->Add<engine::Canvas>();
        Node* area = page->CreateChild("CollectionView");
        area->SetSizeDelta({640, 1000});
        area->CreateChild("ReusablePool");
        Node* content = area->CreateChild("Content");
        // Anchored and pivoted at the top left, the content has an anchored y of 0 at the start of
        // the list, and y grows as the list scrolls down. GetScrolled() relies on this.
        content->SetAnchors({0, 1}, {0, 1});
        content->SetPivot({0, 1});
        content->SetSizeDelta({640, 1000});
        list = area->Add<CollectionView>();
        list->showDragShadow = false;
        list->SetContent(content);
        list->SetHorizontal(direction == ScrollDirection::Horizontal);
        list->SetVertical(direction == ScrollDirection::Vertical);
        auto layout = std::make_unique<CollectionViewFlowLayout>();
        layout->scrollDirection = direction;
        list->Init(std::move(layout), this, this);
        // The template must be registered before the frame below, since that frame asks for the
        // first cells and they are dequeued by this name.
        list->RegisterTemplateForCell("CELL",
                                      *engine::Template::Parse("Cell.prefab", "<Node><TestCell/></Node>"));
        engine.Frame(FRAME);
    }

    int NumberOfSections(CollectionView&) override { return int(sections.size()); }
    int NumberOfItemsInSection(int section, CollectionView&) override {
        return int(sections[size_t(section)].size());
    }
    CollectionViewCell* CellForItemAtIndexPath(IndexPath path, CollectionView& view) override {
        asked.push_back(path);
        // The action is taken out of whenAsked before it runs, so it happens once, even if it
        // makes the list ask again.
        if (const auto act = std::exchange(whenAsked, nullptr)) act();
        return view.DequeueReusableCellWithReuseIdentifier("CELL", path);
    }
    Vec2 SizeForItemAtIndexPath(CollectionView&, CollectionViewLayout&, IndexPath path) override {
        return sections[size_t(path.section)][size_t(path.row)];
    }
    SectionMargins InsetForSectionAtIndex(CollectionView&, CollectionViewLayout&, int) override {
        return margins;
    }
    float MinimumLineSpacingForSectionAtIndex(CollectionView&, CollectionViewLayout&, int) override {
        return lineSpacing;
    }
    float MinimumInteritemSpacingForSectionAtIndex(CollectionView&, CollectionViewLayout&, int) override {
        return itemSpacing;
    }
    Vec2 ReferenceSizeForHeaderInSection(CollectionView&, CollectionViewLayout&, int) override {
        return header;
    }

    CollectionReusableView* ViewForSupplementaryElement(std::string_view, IndexPath,
                                                        CollectionView&) override {
        // Counts the request and supplies no view: a header takes up room in the layout here but
        // has nothing to show.
        ++headersAsked;
        return nullptr;
    }

    // The attributes are dereferenced unchecked, so the item must exist in the current layout.
    Rect FrameOf(int row, int section = 0) { return list->LayoutAttributesForItem({row, section})->frame; }
    std::vector<float> XsOf(int count) {
        std::vector<float> xs;
        for (int row = 0; row < count; ++row) xs.push_back(FrameOf(row).x);
        return xs;
    }
    float GetScrolled() const { return list->GetContent()->GetAnchoredPosition().y; }
    // Presses at one height and moves in equal steps, one frame each, so the distance per step
    // sets the speed. With 200 to 800 in 10 steps that is 60 per frame. The finger stays down; the
    // caller releases it.
    void Drag(float from, float to, int steps) {
        engine::PointerInput& pointer = engine.GetPointer();
        // Every touch is made to hit the list itself, whatever its position. The list is looked up
        // at the time of the touch.
        pointer.SetHitTest([this](Vec2, std::vector<Node*>& hits) { hits = {&list->GetNode()}; });
        pointer.Press({375, from});
        for (int step = 1; step <= steps; ++step) {
            pointer.Move({375, from + (to - from) * float(step) / float(steps)});
            engine.Frame(FRAME);
        }
    }

    static constexpr double FRAME = 1.0 / 60;
    engine::VirtualDevice device;
    // Members are built in this order and destroyed in reverse, so the device is in place for the
    // whole life of the engine.
    engine::DeviceScope scope{device};
    engine::Engine engine;
    CollectionView* list = nullptr;
    // The outer vector holds sections, the inner one the size of each item. By default there is
    // one section without items.
    std::vector<std::vector<Vec2>> sections{{}};
    SectionMargins margins;
    float lineSpacing = 0;
    float itemSpacing = 10;
    Vec2 header;
    int headersAsked = 0;
    std::vector<IndexPath> asked;
    std::function<void()> whenAsked;
};

class TestCell : public CollectionViewCell {
  public:
    void PrepareForReuse() override { ++timesReused; }
    int timesReused = 0;
};
const engine::RegisterComponent s_testCell = engine::ComponentFields<TestCell>("TestCell");

TEST_F(CollectionViewTest, SpreadsItemsOverTheRow) {
    sections = {std::vector<Vec2>(5, {200, 100})};
    Show();
    // Three items fit, as 3 * 200 + 2 * 10 = 620 is within 640. The 40 left beside the items is
    // split over two gaps, so the step is 220. The last row uses the same gaps instead of
    // spreading its two items.
    EXPECT_THAT(XsOf(5), ElementsAre(0, 220, 440, 0, 220)) << "a short last row stands under the full ones";
    EXPECT_EQ(FrameOf(3).y, 100);
}

TEST_F(CollectionViewTest, CentresASingleItem) {
    sections = {{{400, 50}}};
    Show();
    EXPECT_EQ(FrameOf(0), (Rect{120, 0, 400, 50}));
}

TEST_F(CollectionViewTest, WideItemHasARowOfItsOwn) {
    sections = {{{900, 50}, {100, 50}}};
    Show();
    EXPECT_EQ(FrameOf(0), (Rect{0, 0, 900, 50}));
    EXPECT_EQ(FrameOf(1).y, 50);
}

TEST_F(CollectionViewTest, ItemsWithoutExtentEnd) {
    itemSpacing = 0;
    for (const float width : {0.0f, std::nanf(""), std::numeric_limits<float>::infinity()}) {
        sections = {std::vector<Vec2>(3, {width, 50})};
        Show();
        // All three widths are laid out as zero: the three items share one row with gaps of 640 /
        // 2 = 320. Without that, a sum with NaN or infinity would never compare as fitting or full
        // in a useful way.
        EXPECT_THAT(XsOf(3), ElementsAre(0, 320, 640)) << width;
    }
}

TEST_F(CollectionViewTest, ReloadedWhileFoldedItIsFullWhenItUnfolds) {
    sections = {std::vector<Vec2>(3, {600, 100})};
    Show();
    list->GetNode().SetSizeDelta({640, 0});
    engine.Frame(FRAME);
    list->ReloadData();
    engine.Frame(FRAME);
    EXPECT_FALSE(list->CellForItemAtIndexPath({0, 0}));
    list->GetNode().SetSizeDelta({640, 1000});
    for (int i = 0; i < 3; ++i) engine.Frame(FRAME);
    EXPECT_TRUE(list->CellForItemAtIndexPath({0, 0}));
}

TEST_F(CollectionViewTest, StacksSectionsWithHeadersAndMargins) {
    lineSpacing = 35;
    margins = {.top = 20, .bottom = 20};
    header = {0, 40};
    sections = {{{600, 140}, {600, 140}}, {{600, 140}}};
    Show();
    // The first item follows 40 of header and 20 of margin. The second is at 60 + 140 + 35 = 235
    // and ends at 375, and the bottom margin closes the section at 395.
    EXPECT_EQ(FrameOf(0).y, 60);
    EXPECT_EQ(FrameOf(1).y, 235);
    EXPECT_EQ(FrameOf(0, 1).y, 395 + 60);
    const auto second = list->LayoutAttributesForSupplementary(
        CollectionViewFlowLayout::CollectionElementKindSectionHeader, {0, 1});
    // The header's width is given as 0, but in a vertical list it spans the 640 of the viewport.
    EXPECT_EQ(second->frame, (Rect{0, 395, 640, 40}));
    // The second section adds 40 + 20 + 140 + 20 = 220.
    EXPECT_EQ(list->GetLayout()->CollectionViewContentSize().y, 395 + 220);
}

TEST_F(CollectionViewTest, FlowsSideways) {
    sections = {std::vector<Vec2>(5, {100, 300})};
    Show(ScrollDirection::Horizontal);
    EXPECT_EQ(FrameOf(0), (Rect{0, 0, 100, 300}));
    // A column holds three items: 3 * 300 + 2 * 10 = 920 of 1000. Each of the two gaps gets 40
    // more, so the second item is at 300 + 10 + 40.
    EXPECT_EQ(FrameOf(1).y, 350) << "310 and half of the 80 left over";
    EXPECT_EQ(FrameOf(3).x, 100);
    EXPECT_EQ(list->VisibleCells().size(), 5u) << "wherever the viewport has its pivot";
}

TEST_F(CollectionViewTest, HasCellsOnlyForWhatIsInSight) {
    sections = {std::vector<Vec2>(10'000, {640, 100})};
    Show();
    EXPECT_EQ(list->VisibleCells().size(), 10u);
    EXPECT_EQ(list->GetContent()->GetHeight(), 1'000'000);

    list->SetVerticalNormalizedPosition(0);
    engine.Frame(FRAME);
    ASSERT_TRUE(list->CellForItemAtIndexPath({9'999, 0}));
    EXPECT_EQ(list->CellForItemAtIndexPath({0, 0}), nullptr);
    // Row 9,999 needed cells far from the first ten. The bound allows some spare ones but not a
    // new set for each stretch scrolled.
    EXPECT_LE(list->GetContent()->GetChildCount(), 20) << "what left is used again";
}

TEST_F(CollectionViewTest, ReloadUsesTheSameCellsAgain) {
    sections = {std::vector<Vec2>(3, {640, 100})};
    Show();
    auto* first = dynamic_cast<TestCell*>(list->CellForItemAtIndexPath({0, 0}));
    ASSERT_TRUE(first);
    EXPECT_EQ(first->GetNode().GetName(), "Cell_1");
    EXPECT_EQ(first->layoutAttributes.frame, (Rect{0, 0, 640, 100}));
    list->ReloadData();
    engine.Frame(FRAME);
    EXPECT_EQ(first->timesReused, 1);
    EXPECT_EQ(list->GetContent()->GetChildCount(), 3);
    // Three requests for Show() and three for the reload: the data source is asked again although
    // the cells are the same objects.
    EXPECT_EQ(asked.size(), 6u);
}

TEST_F(CollectionViewTest, ACellThatReloadsWhileItIsFilledHidesNoOther) {
    sections = {std::vector<Vec2>(8, {640, 100})};
    Show();
    asked.clear();
    // Runs inside the request for item 0 of the outer reload, when eight items are still being
    // filled. The outer pass must stop there, and the inner reload then asks for 0, 1 and 2.
    whenAsked = [this] {
        sections = {std::vector<Vec2>(3, {640, 100})};
        list->ReloadData();
    };
    list->ReloadData();
    for (int i = 0; i < 3; ++i) engine.Frame(FRAME);
    EXPECT_EQ(list->VisibleCells().size(), 3u);
    EXPECT_THAT(asked, ElementsAre(IndexPath{0}, IndexPath{0}, IndexPath{1}, IndexPath{2}))
        << "not for items that are gone";
}

TEST_F(CollectionViewTest, ListWithoutRoomAsksForNothing) {
    sections = {std::vector<Vec2>(8, {640, 100})};
    Show();
    list->GetNode().SetSizeDelta({0, 0});
    sections = {{}};
    asked.clear();
    list->ReloadData();
    engine.Frame(FRAME);
    EXPECT_TRUE(asked.empty()) << "its items are gone";
}

TEST_F(CollectionViewTest, HiddenDuringADragItIsAtRestWhenItComesBack) {
    sections = {std::vector<Vec2>(30, {640, 100})};
    Show();
    Drag(800, 700, 1);
    list->GetNode().SetActive(false);
    // The release comes while the list is off. The drag has to end with the hiding, or the list
    // would wait for a finger that is gone and stay off its edge.
    engine.GetPointer().Release({375, 700});
    list->GetNode().SetActive(true);
    for (int i = 0; i < 120; ++i) engine.Frame(FRAME);
    EXPECT_NEAR(GetScrolled(), 0, 0.05);
}

TEST_F(CollectionViewTest, GivesWayAtTheEdgeAndSpringsBack) {
    sections = {std::vector<Vec2>(30, {640, 100})};
    Show();
    Drag(800, 700, 1);
    // Past the edge the list follows less than the finger: a pull of 100 moves it by 1000 * (1 - 1
    // / 1.055), about 52.
    EXPECT_NEAR(GetScrolled(), -1000 * (1 - 1 / 1.055), 0.01) << "dragged down past the top";
    engine.GetPointer().Release({375, 700});
    for (int i = 0; i < 120; ++i) engine.Frame(FRAME);
    EXPECT_NEAR(GetScrolled(), 0, 0.05);
}

// A finger pulls the list in from its edge, where the heading would stand if it had any width.
TEST_F(CollectionViewTest, AHeadingWithoutWidthIsNotShown) {
    sections = {std::vector<Vec2>(10, {100, 100})};
    header = {0, 40};
    Show(ScrollDirection::Horizontal);
    list->GetContent()->SetAnchoredPosition({50, 0});
    engine.Frame(FRAME);
    EXPECT_EQ(headersAsked, 0);
}

// Its place and height may leave something to round.
TEST_F(CollectionViewTest, AShortListRests) {
    sections = {std::vector<Vec2>(3, {640, 100.3f})};
    Show();
    // The viewport shrinks from 992.87 to 294.13 while the content stays near 300.9 high, so only
    // the last round has anything to scroll.
    for (int i = 1; i < 100; ++i) {
        list->GetNode().SetAnchoredPosition({3.3f, -17.77f * float(i)});
        list->GetNode().SetSizeDelta({640, 1000 - 7.13f * float(i)});
        for (int frame = 0; frame < 60; ++frame) engine.Frame(FRAME);
        // After a second to settle, further frames must not touch the scene at all. Rounding that
        // moved the content back and forth would raise this count every frame.
        const uint64_t changes = engine.GetScene().GetChangeCount();
        for (int frame = 0; frame < 5; ++frame) engine.Frame(FRAME);
        EXPECT_EQ(engine.GetScene().GetChangeCount(), changes) << i;
    }
}

TEST_F(CollectionViewTest, GlidesOnAfterAFling) {
    sections = {std::vector<Vec2>(1000, {640, 100})};
    Show();
    Drag(200, 800, 10);
    const float released = GetScrolled();
    EXPECT_NEAR(released, 600, 0.01);
    engine.GetPointer().Release({375, 800});
    const float speed = list->GetVelocity().y;
    EXPECT_GT(speed, 1000);
    for (int i = 0; i < 60; ++i) engine.Frame(FRAME);
    // One second of frames leaves 0.135 of the speed. The decay alone would never reach zero, so
    // the exact 0 expected ten seconds later needs a cut-off for small speeds.
    EXPECT_NEAR(list->GetVelocity().y, speed * 0.135f, speed * 0.001f);
    EXPECT_GT(GetScrolled(), released + 300);
    for (int i = 0; i < 600; ++i) engine.Frame(FRAME);
    EXPECT_EQ(list->GetVelocity().y, 0);
}

TEST_F(CollectionViewTest, FrameWithoutDurationGivesNoEndlessSpeed) {
    sections = {std::vector<Vec2>(100, {640, 100})};
    Show();
    Drag(200, 400, 2);
    engine.GetPointer().Move({375, 500});
    // The finger has moved 100 in no time, so dividing distance by duration would give infinity.
    engine.Frame(0);
    EXPECT_TRUE(std::isfinite(list->GetVelocity().y));
}

TEST_F(CollectionViewTest, AGridThatHasBecomeShorterFillsNothingBeyondItsEnd) {
    Show();
    std::vector<int> filled;
    CellGrid grid({.cell = "CELL", .size = {}, .space = {}},
                  [&](CollectionViewCell&, int item) { filled.push_back(item); });
    engine.GetRoutines().Start(grid.Show(list->GetNode(), 2), nullptr);
    // The grid has two items, 0 and 1. Asked for item 2 it still returns a cell, but does not call
    // the filler with an index past the end.
    for (const int item : {1, 2}) EXPECT_TRUE(grid.CellForItemAtIndexPath({item, 0}, *list));
    EXPECT_THAT(filled, ElementsAre(1));
}

TEST_F(CollectionViewTest, EmptyDataShowsNothing) {
    sections = {};
    Show();
    // The fixture's own lookup indexes sections without a check, so the list must answer 0 for a
    // missing section without asking it.
    EXPECT_EQ(list->NumberOfItemsInSection(0), 0);
    EXPECT_TRUE(list->VisibleCells().empty());
    EXPECT_FALSE(list->LayoutAttributesForItem({0, 0}));
}

}  // namespace
}  // namespace game
