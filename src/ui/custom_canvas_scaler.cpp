#include "ui/custom_canvas_scaler.h"

#include "app/app_device.h"
#include "engine/base/log.h"
#include "engine/scene/component_type.h"
#include "engine/ui/screen.h"
#include "ui/custom_camera_size.h"

namespace game {

using engine::Image;
using engine::Node;

namespace {

constexpr engine::Vec2 REFERENCE_RESOLUTION{750, 1334};
constexpr float BAR_HEIGHT = 93;  // a little under the content's edge, so that no gap shows

}  // namespace

void CustomCanvasScaler::Setup() {
    SetReferenceResolution(REFERENCE_RESOLUTION);
    SetMatch(CustomCameraSize::IsSortingByWidth() ? 0.0f : 1.0f);
    if (AppDevice::IsIPhoneX() && Padding_IPhoneX)
        CheckThenCreatePaddings_iPhoneX();
    else if (!m_root)
        SetRootTop(0);
}

// Phones unfold, and windows share a screen.
void CustomCanvasScaler::OnLateFrame() {
    const engine::Vec2 screen = engine::Screen::GetSize();
    if (screen != std::exchange(m_screen, screen)) FitAnew();
    CanvasScaler::OnLateFrame();
}

void CustomCanvasScaler::FitAnew() {
    Setup();
    if (!m_paddingTop) return;
    const bool hasNotch = AppDevice::IsIPhoneX();
    m_paddingTop->GetNode().SetActive(hasNotch);
    SetRootTop(hasNotch ? -PADDING_TOP : 0);
}

void CustomCanvasScaler::CheckThenCreatePaddings_iPhoneX() {
    if (!Padding_IPhoneX) return;
    SetRootTop(-PADDING_TOP);
    if (!m_paddingTop) CreatePaddingTop();
}

void CustomCanvasScaler::SetRootTop(float offset) {
    if (!m_root) m_root = GetNode().Find("root");
    if (!m_root) return engine::LogWarning(fmt::format("{} has no child root", GetNode().GetPath()));
    m_root->SetOffsetMax({m_root->GetOffsetMax().x, offset});
}

void CustomCanvasScaler::CreatePaddingTop() {
    Node* bar = GetNode().Find("PaddingTop");
    if (!bar) bar = GetNode().CreateChild("PaddingTop");
    bar->GiveRect();
    bar->SetPivot({0.5f, 1});
    bar->SetAnchors({0, 1}, {1, 1});
    bar->SetOffsets({0, -BAR_HEIGHT}, {0, 0});
    bar->SetAsLastSibling();
    m_paddingTop = bar->GetOrAdd<Image>();
    m_paddingTop->SetColor(paddingColor);
    m_paddingTop->SetTouchTarget(false);
}

static const engine::RegisterComponent s_customCanvasScaler =
    engine::ComponentFields<CustomCanvasScaler, engine::CanvasScaler>("CustomCanvasScaler")
        .Field("paddingIPhoneX", &CustomCanvasScaler::Padding_IPhoneX)
        .Field("paddingColor", &CustomCanvasScaler::paddingColor);

}  // namespace game
