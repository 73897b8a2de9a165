/*
 * Checks the small helpers for rectangles, node trees, forwarded clicks and platform questions.
 * The tree cases build nodes by hand and run a frame wherever a destroyed node has to leave its
 * parent. The click case replaces the engine's hit test with a fixed list, so no layout or camera
 * is involved.
 */
#include "engine/base/virtual_device.h"
#include "engine/scene/engine.h"
#include "engine/scene/node.h"
#include "engine/scene/template.h"
#include "engine/ui/button.h"
#include "ui/forward_pointer_event.h"
#include "ui/rect_utility.h"
#include "ui/transform_extension.h"
#include "ui/util.h"

namespace game {
namespace {

using engine::Node;
using engine::Rect;

TEST(RectUtilityTest, LinesCount) {
    // A rectangle is empty only when width and height are both zero, so a line still counts and
    // the position doesn't matter.
    EXPECT_FALSE(RectUtility::IsEmpty({0, 0, 0, 5}));
    EXPECT_TRUE(RectUtility::IsEmpty({3, 4, 0, 0}));
    // The union reaches from the smallest corner to the largest: right is 20 + 5 = 25 and bottom
    // is 5 + 10 = 15.
    EXPECT_EQ(RectUtility::Union({0, 0, 10, 10}, {20, 5, 5, 10}), Rect(0, 0, 25, 15));
}

class SceneUtilitiesTest : public testing::Test {
  protected:
    engine::Engine engine;
};

TEST_F(SceneUtilitiesTest, NearChildrenAreFoundFirst) {
    Node* page = Node::Create("page");
    Node* first = page->CreateChild("first");
    Node* deep = first->CreateChild("row")->CreateChild("icon");
    Node* near = page->CreateChild("second")->CreateChild("icon");
    EXPECT_EQ(TransformExtension::FindDeepChild(*page, "icon"), deep) << "depth first, in child order";
    EXPECT_EQ(TransformExtension::FindDeepChild(*page, "second/icon"), near);
    // Made last, but a direct child wins over the deeper icons found before. Only without one does
    // the search go down branch by branch.
    Node* own = page->CreateChild("icon");
    EXPECT_EQ(TransformExtension::FindDeepChild(*page, "icon"), own);
    EXPECT_EQ(TransformExtension::FindDeepChild(*page, "nobody"), nullptr);
    EXPECT_EQ(TransformExtension::GetPath(*deep), "/page/first/row/icon");
}

TEST_F(SceneUtilitiesTest, ChildrenAreSwitchedMadeAndDestroyed) {
    Node* list = Node::Create("list");
    const auto cell = *engine::Template::Parse("Cell.prefab", "<Node/>");
    // Held in a Ref because SafeDestroy clears the reference it is given.
    engine::Ref<Node> first(Util::AddChildFromTemplate(*list, *cell, "cell_0"));
    const Node* second = Util::AddChildFromTemplate(*list, *cell);
    EXPECT_EQ(first->GetName(), "cell_0");
    // Without a name of its own, the copy is called after the template, less the file ending.
    EXPECT_EQ(second->GetName(), "Cell(Clone)");
    TransformExtension::DeActiveAllChildren(*list);
    EXPECT_FALSE(first->IsActive() || second->IsActive());
    TransformExtension::ActiveAllChildren(*list);
    EXPECT_TRUE(first->IsActive() && second->IsActive());

    Util::SafeDestroy(first);
    EXPECT_FALSE(Util::CheckReference(first)) << "forgotten at once";
    // The reference is empty at once, but the node leaves the list's children when a frame runs.
    engine.Frame(0.01);
    EXPECT_EQ(list->GetChildCount(), 1);
    Util::DestroyChildren(*list);
    engine.Frame(0.01);
    EXPECT_EQ(list->GetChildCount(), 0);
}

TEST_F(SceneUtilitiesTest, ClicksGoOnToWhatLiesBehind) {
    int clicks = 0;
    Node* inFront = Node::Create("in front");
    // Each button adds a different amount, so the sum tells which ones were clicked: 101 would
    // mean that the one in front got it too.
    inFront->Add<engine::Button>()->GetOnClick().Add([&] { clicks += 100; });
    Node* panel = Node::Create("panel");
    Node* picture = Node::Create("picture");
    Node* button = Node::Create("button");
    button->Add<engine::Button>()->GetOnClick().Add([&] { ++clicks; });
    Node* farthest = Node::Create("farthest");
    farthest->Add<engine::Button>()->GetOnClick().Add([&] { clicks += 10; });
    // The hits run from front to back. Forwarding from the panel skips what lies before it, passes
    // the picture, which has no button, and stops at the first button behind, so the farthest gets
    // nothing.
    engine.GetPointer().SetHitTest(
        [&](engine::Vec2, std::vector<Node*>& hits) { hits = {inFront, panel, picture, button, farthest}; });

    SceneObjectExtensions::ForwardPointerEvent(panel, {}).To(engine::Component::POINTER_CLICK);
    EXPECT_EQ(clicks, 1);
    // With no node to start from, nothing is forwarded and the sum stays at 1.
    SceneObjectExtensions::ForwardPointerEvent(nullptr, {}).To(engine::Component::POINTER_CLICK);
    EXPECT_EQ(clicks, 1);
}

TEST(PlatformTest, FamiliesCountOnTheirOwnSystemOnly) {
    engine::VirtualDevice device;
    const engine::DeviceScope scope(device);
    // The virtual device starts out as Android, so the model name alone must not make it an iPad.
    // Once the platform is iOS, the same name does.
    device.facts.model = "iPad11,3";
    EXPECT_TRUE(Util::IsAndroidPlatform());
    EXPECT_FALSE(Util::IsIPadPlatform());
    device.facts.platform = "iOS";
    EXPECT_TRUE(Util::IsIOSPlatform() && Util::IsIPadPlatform());
    EXPECT_FALSE(Util::IsIPhonePlatform() || Util::IsIPodPlatform());
}

}  // namespace
}  // namespace game
