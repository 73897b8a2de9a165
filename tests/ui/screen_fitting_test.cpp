#include "engine/base/virtual_device.h"
#include "engine/scene/engine.h"
#include "engine/scene/node.h"
#include "ui/canvas_utility.h"
#include "ui/custom_camera_size.h"
#include "ui/custom_canvas_scaler.h"
#include "ui/screen_util.h"

namespace game {
namespace {

using engine::Node;
using engine::Rect;
using engine::Vec2;
using Aspect = ScreenUtil::SupportedScreenAspect;

class ScreenFittingTest : public testing::Test {
  protected:
    void SetScreen(int width, int height) {
        device.facts.screenWidth = width;
        device.facts.screenHeight = height;
    }
    // A page with its content root, as a template makes it.
    CustomCanvasScaler* OpenPage(bool hasPadding) {
        Node* page = Node::Create("page");
        page->SetActive(false);
        page->GiveRect();
        page->Add<engine::Canvas>();
        page->CreateChild("root")->FillParent();
        auto* scaler = page->Add<CustomCanvasScaler>();
        scaler->Padding_IPhoneX = hasPadding;
        page->SetActive(true);
        engine.Frame(0.01);
        return scaler;
    }

    engine::VirtualDevice device;
    engine::DeviceScope scope{device};
    engine::Engine engine;
};

TEST_F(ScreenFittingTest, TheShapeDecidesScaleAndCamera) {
    struct Case {
        int width, height;
        Aspect nearest;
        float match, cameraSize;
    };
    for (const Case& screen :
         {Case{1080, 1920, Aspect::Aspect_16v9, 1, 6.67f}, Case{1536, 2048, Aspect::Aspect_4v3, 1, 6.67f},
          Case{1080, 2160, Aspect::Aspect_16v9, 0, 8.12f}, Case{1080, 2340, Aspect::Aspect_16v9, 0, 8.12f},
          Case{1000, 1500, Aspect::Aspect_3v2, 1, 6.67f}}) {
        SCOPED_TRACE(screen.height);
        SetScreen(screen.width, screen.height);
        EXPECT_EQ(ScreenUtil::AspectMostSuitableThatSupported(), screen.nearest);
        EXPECT_EQ(CustomCameraSize::GetCameraSizeByFOV(), screen.cameraSize);
        const CustomCanvasScaler* scaler = OpenPage(true);
        EXPECT_EQ(scaler->GetMatch(), screen.match);
        const Vec2 size = scaler->GetNode().GetSize();
        EXPECT_NEAR(screen.match == 1 ? size.y : size.x, screen.match == 1 ? 1334 : 750, 0.01);
    }
}

TEST_F(ScreenFittingTest, ContentMakesRoomForTheNotchOnce) {
    SetScreen(1125, 2436);
    CustomCanvasScaler* scaler = OpenPage(true);
    Node& page = scaler->GetNode();
    const Node* root = page.Find("root");
    EXPECT_EQ(root->GetOffsetMax(), Vec2(0, -88));
    scaler->Setup();
    ASSERT_EQ(page.GetChildCount(), 2) << "one bar only";
    const Node* bar = page.GetChild(1);
    EXPECT_EQ(bar->GetName(), "PaddingTop");
    EXPECT_EQ(bar->GetHeight(), 93);
    EXPECT_EQ(bar->GetOffsetMax(), Vec2(0, 0));

    scaler->Padding_IPhoneX = false;
    scaler->Setup();
    EXPECT_EQ(root->GetOffsetMax(), Vec2(0, -88)) << "what was pushed down stays there";
}

TEST_F(ScreenFittingTest, APageFollowsAScreenThatChangesItsShape) {
    SetScreen(1125, 2436);
    const CustomCanvasScaler* scaler = OpenPage(true);
    const Node& page = scaler->GetNode();
    for (const auto& [width, height, match, top] :
         {std::tuple(1080, 1920, 1.f, 0.f), std::tuple(1125, 2436, 0.f, -88.f)}) {
        SetScreen(width, height);
        engine.Frame(0.01);
        EXPECT_EQ(scaler->GetMatch(), match);
        EXPECT_EQ(page.Find("root")->GetOffsetMax(), Vec2(0, top));
        EXPECT_EQ(page.Find("PaddingTop")->IsActive(), top != 0);
    }
}

TEST_F(ScreenFittingTest, NoNotchNoPadding) {
    SetScreen(1080, 2160);
    const Node& page = OpenPage(true)->GetNode();
    EXPECT_EQ(page.GetChildCount(), 1);
    EXPECT_EQ(page.Find("root")->GetOffsetMax(), Vec2(0, 0));
}

TEST_F(ScreenFittingTest, ElementsAreFoundOnTheScreen) {
    SetScreen(1500, 2668);
    Node& root = *OpenPage(false)->GetNode().Find("root");
    Node* button = root.CreateChild("button");
    button->SetAnchors({0, 0}, {0, 0});
    button->SetPivot({0, 0});
    button->SetAnchoredPosition({100, 50});
    button->SetSizeDelta({200, 80});
    EXPECT_EQ(CanvasUtility::GetScreenRect(*button), Rect(200, 100, 400, 160));
    EXPECT_EQ(RectTransformExtension::bounds(*button), Rect(0, 0, 200, 80));

    auto* camera = Node::Create("camera")->Add<engine::Camera>();
    camera->SetSize(6.67f);
    camera->GetNode().SetWorldPosition({3, 4});
    root.GetParent()->Get<engine::Canvas>()->SetCamera(camera);
    engine.Frame(0.01);
    const Rect seen = CanvasUtility::GetScreenRect(*button);
    EXPECT_NEAR(seen.x, 200, 0.1) << "the same place, drawn by a camera";
    EXPECT_NEAR(seen.y, 100, 0.1);
    EXPECT_EQ(CanvasUtility::GetRootCanvasCamera(*button), camera);

    const Node* loose = Node::Create("loose");
    EXPECT_EQ(CanvasUtility::GetScreenScaleFactor(*loose), Vec2(1, 1));
    EXPECT_EQ(CanvasUtility::GetRootCanvasCamera(*loose), nullptr);
}

}  // namespace
}  // namespace game
