#include "engine/ui/layouts.h"

#include "engine/base/virtual_device.h"
#include "engine/scene/engine.h"
#include "engine/scene/scene.h"
#include "engine/ui/image.h"
#include "engine/ui/text.h"

namespace engine {
namespace {

using testing::ElementsAre;

class LayoutsTest : public testing::Test {
  protected:
    LayoutsTest() {
        device.facts.builtInFolder = CONTENT_FOLDER;
        parent = Node::Create("parent");
        parent->GiveRect();
        parent->SetSizeDelta({300, 200});
    }

    Node* AddChild(Vec2 size) const {
        Node* child = parent->CreateChild("child");
        child->SetSizeDelta(size);
        return child;
    }
    // The children's rectangles from the parent's upper left corner, downwards.
    std::vector<Rect> Places() {
        engine.GetScene().UpdateLayout();
        std::vector<Rect> places;
        for (const auto& child : parent->GetChildren()) {
            const Rect inside = parent->GetRect(), own = child->GetRect();
            const Vec2 corner = child->GetLocalPosition() + Vec2{own.x, own.MaxY()};
            places.push_back({corner.x - inside.x, inside.MaxY() - corner.y, own.width, own.height});
        }
        return places;
    }

    VirtualDevice device;
    DeviceScope scope{device};
    Engine engine;
    Node* parent = nullptr;
};

TEST_F(LayoutsTest, RowsPlaceTheirActiveChildren) {
    auto* row = parent->Add<RowLayout>();
    row->SetSpacing(10);
    row->SetPadding({5, 0, 0, 20});
    AddChild({50, 40});
    Node* hidden = AddChild({60, 50});
    Node* last = AddChild({70, 60});
    hidden->SetActive(false);
    EXPECT_EQ(Places()[0], Rect(5, 20, 50, 40));
    EXPECT_EQ(Places()[2], Rect(65, 20, 70, 60));
    hidden->SetActive(true);
    EXPECT_EQ(Places()[2], Rect(135, 20, 70, 60)) << "placed anew by itself";
    last->SetAsFirstSibling();
    EXPECT_EQ(Places()[0], Rect(5, 20, 70, 60));
    last->Add<LayoutElement>()->SetIgnored(true);
    last->SetAnchoredPosition({0, 0});
    EXPECT_EQ(Places()[1], Rect(5, 20, 50, 40));

    row->SetPadding({});
    row->SetAlignment({1, 0.5f});
    row->SetSpacing(-10);
    EXPECT_EQ(Places()[1], Rect(200, 80, 50, 40));
    EXPECT_EQ(Places()[2], Rect(240, 75, 60, 50));
}

TEST_F(LayoutsTest, RowsFollowWhateverChangesInThem) {
    parent->Add<RowLayout>();
    Node* first = AddChild({50, 10});
    AddChild({50, 10});
    EXPECT_EQ(Places()[1].x, 50);
    first->SetSizeDelta({80, 10});
    EXPECT_EQ(Places()[1].x, 80) << "resized";
    AddChild({20, 10});
    EXPECT_EQ(Places()[2].x, 130) << "added";
    first->Destroy();
    engine.GetScene().DestroyMarked();
    EXPECT_EQ(Places()[1].x, 50) << "destroyed";
    Places();
    parent->GetChild(0)->SetParent(nullptr);
    EXPECT_EQ(Places()[0].x, 0) << "taken away";

    auto* picture = AddChild({10, 10})->Add<Image>();
    AddChild({10, 10});
    Places();
    picture->SetSprite(std::make_shared<const Sprite>(Sprite{.width = 60, .height = 40}));
    EXPECT_EQ(Places()[2].x, 80) << "another picture";
}

TEST_F(LayoutsTest, GridsReadAndTakeSpacingOfBothSigns) {
    auto* grid = parent->Add<GridLayout>();
    grid->SetCellSize({100, 50});
    grid->SetSpacing({-20, 5});
    for (int i = 0; i < 4; ++i) AddChild({1, 1});
    EXPECT_THAT(Places(), ElementsAre(Rect(0, 0, 100, 50), Rect(80, 0, 100, 50), Rect(160, 0, 100, 50),
                                      Rect(0, 55, 100, 50)));
    grid->SetColumns(2);
    EXPECT_EQ(Places()[3], Rect(80, 55, 100, 50));
    grid->SetCellSize({0, 0});
    grid->SetColumns(0);
    EXPECT_EQ(Places().size(), 4u) << "cells without a size are no endless row";
}

TEST_F(LayoutsTest, ABoxGrowsWithTheTextsInIt) {
    auto* column = parent->Add<ColumnLayout>();
    column->SetFillsAcross(true);
    parent->Add<ContentFitter>()->SetFitsHeight(true);
    auto* first = AddChild({10, 10})->Add<Text>();
    auto* second = AddChild({10, 10})->Add<Text>();
    first->SetFontSize(20);
    second->SetFontSize(20);
    first->SetText("Short");
    second->SetText("Short");
    EXPECT_THAT(Places(), ElementsAre(Rect(0, 0, 300, 24), Rect(0, 24, 300, 24)));
    EXPECT_EQ(parent->GetHeight(), 48);
    first->SetText("A text that is much too long for one line of this box");
    EXPECT_EQ(Places()[1], Rect(0, 48, 300, 24));
    EXPECT_EQ(parent->GetHeight(), 72);
    parent->SetSize(Axis::Horizontal, 1000);
    EXPECT_EQ(Places()[1].y, 24) << "a wider box needs fewer lines";
    EXPECT_EQ(parent->GetHeight(), 48);
}

TEST_F(LayoutsTest, ListenersHearWhenAllIsPlaced) {
    parent->Add<RowLayout>();
    const Node* second = (AddChild({50, 10}), AddChild({50, 10}));
    float seen = 0;
    engine.GetScene().GetAfterLayout().Add([&] { seen = second->GetAnchoredPosition().x; });
    engine.Frame(0.01);
    EXPECT_EQ(seen, 75);
}

}  // namespace
}  // namespace engine
