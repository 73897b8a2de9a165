#include "engine/ui/canvas.h"

#include "engine/scene/component_type.h"
#include "engine/ui/camera.h"
#include "engine/ui/screen.h"

namespace engine {
namespace {

std::vector<Canvas*> s_canvases;

}  // namespace

std::vector<Canvas*> Canvas::GetAll() {
    std::vector<Canvas*> sorted = s_canvases;
    std::stable_sort(sorted.begin(), sorted.end(), [](Canvas* a, Canvas* b) {
        const bool aOnTop = a->GetRootCanvas().m_mode == CanvasMode::Overlay,
                   bOnTop = b->GetRootCanvas().m_mode == CanvasMode::Overlay;
        return aOnTop != bOnTop ? bOnTop : a->m_sortingOrder < b->m_sortingOrder;
    });
    return sorted;
}

void Canvas::OnActivate() {
    s_canvases.push_back(this);
    Fit();
}

void Canvas::OnDeactivate() { std::erase(s_canvases, this); }

void Canvas::MarkChanged() const {
    if (IsActive()) GetNode().MarkChanged();
}

bool Canvas::IsRoot() const {
    return !GetNode().GetParent() || !GetNode().GetParent()->GetInParents<Canvas>();
}

Canvas& Canvas::GetRootCanvas() {
    Canvas* root = this;
    for (Node* node = GetNode().GetParent(); node; node = node->GetParent())
        if (Canvas* above = node->Get<Canvas>()) root = above;
    return *root;
}

void Canvas::SetMode(CanvasMode mode) {
    m_mode = mode;
    if (mode == CanvasMode::World) m_sortingLayer = SortingLayer::Default;
    if (IsActive()) Fit();
    MarkChanged();
}

void Canvas::SetCamera(Camera* camera) {
    m_camera = camera;
    SetMode(CanvasMode::Camera);
}

void Canvas::SetSortingOrder(int order) {
    if (m_sortingOrder == order) return;
    m_sortingOrder = order;
    MarkChanged();
}

void Canvas::SetSortingLayer(SortingLayer layer) {
    m_sortingLayer = layer;
    MarkChanged();
}

void Canvas::SetOwnSorting(bool hasOwnSorting) {
    m_hasOwnSorting = hasOwnSorting;
    MarkChanged();
}

void Canvas::SetScaleFactor(float scale) {
    if (m_scaleFactor == scale || scale <= 0) return;
    m_scaleFactor = scale;
    if (IsActive()) Fit();
}

// The node covers the screen exactly, in units that the scale factor turns into pixels. On top of all cameras
// a world unit is a pixel; before a camera it is whatever that camera shows.
void Canvas::Fit() {
    if (!IsRoot() || m_mode == CanvasMode::World) return;
    Node& node = GetNode();
    const Vec2 screen = Screen::GetSize();
    const Camera* camera = m_mode == CanvasMode::Camera ? m_camera.Get() : nullptr;
    const float worldUnitsPerPixel = camera ? 1 / camera->GetPixelsPerUnit() : 1;
    node.GiveRect();
    node.SetAnchors({0.5f, 0.5f}, {0.5f, 0.5f});
    node.SetPivot({0.5f, 0.5f});
    node.SetSizeDelta(screen / m_scaleFactor);
    node.SetScale(m_scaleFactor * worldUnitsPerPixel);
    node.SetWorldPosition(camera ? camera->GetNode().GetWorldPosition() : screen / 2);
}

Camera* Canvas::FindShowingCamera() {
    const Canvas& root = GetRootCanvas();
    if (root.m_mode == CanvasMode::Overlay) return nullptr;
    if (root.m_mode == CanvasMode::World && !root.m_camera) return FindCameraOfWorld(root.GetNode());
    return root.m_camera.Get();
}

Transform2 Canvas::GetWorldToScreen() {
    const Camera* camera = FindShowingCamera();
    return camera ? camera->GetWorldToScreen() : Transform2{};
}

float Canvas::GetPixelsPerUnit() {
    const Canvas& root = GetRootCanvas();
    if (root.m_mode != CanvasMode::World) return root.m_scaleFactor;
    const Transform2 toScreen = GetWorldToScreen() * root.GetNode().GetWorldTransform();
    return std::hypot(toScreen.a, toScreen.b);
}

bool Canvas::IsTouchable() const {
    for (const Node* node = &GetNode(); node; node = node->GetParent())
        if (const auto* raycaster = node->Get<Raycaster>()) return raycaster->IsActive();
    return false;
}

void CanvasScaler::Apply() {
    auto* canvas = GetNode().Get<Canvas>();
    if (!canvas || m_referenceResolution.x <= 0 || m_referenceResolution.y <= 0) return;
    const Vec2 screen = Screen::GetSize();
    const float byWidth = std::log2(screen.x / m_referenceResolution.x),
                byHeight = std::log2(screen.y / m_referenceResolution.y);
    canvas->SetScaleFactor(std::exp2(byWidth + (byHeight - byWidth) * m_match));
}

Canvas* FindCanvas(const Node& node) { return node.GetInParents<Canvas>(); }

std::optional<Vec2> ScreenToLocal(const Node& node, Vec2 screenPoint) {
    Canvas* canvas = FindCanvas(node);
    if (!canvas) return {};
    return ScreenToLocal(canvas->GetWorldToScreen() * node.GetWorldTransform(), screenPoint);
}

std::optional<Vec2> ScreenToLocal(const Transform2& toScreen, Vec2 screenPoint) {
    if (toScreen.a * toScreen.d - toScreen.b * toScreen.c == 0) return {};
    return toScreen.Inverse().Apply(screenPoint);
}

Camera* FindCameraOfWorld(const Node& node) {
    for (Camera* camera : Camera::GetAll())
        if (camera->GetLayers() & 1u << node.GetLayer()) return camera;
    return nullptr;
}

Vec2 LocalToScreen(const Node& node, Vec2 point) {
    const Vec2 world = node.GetWorldTransform().Apply(point);
    if (Canvas* canvas = FindCanvas(node)) return canvas->GetWorldToScreen().Apply(world);
    const Camera* camera = FindCameraOfWorld(node);
    return camera ? camera->WorldToScreen(world) : world;
}

static const RegisterComponent s_canvas =
    ComponentFields<Canvas>("Canvas")
        .Field(
            "mode", &Canvas::SetMode,
            {{"overlay", CanvasMode::Overlay}, {"camera", CanvasMode::Camera}, {"world", CanvasMode::World}})
        .Field("sortingLayer", &Canvas::SetSortingLayer,
               {{"default", SortingLayer::Default}, {"ui", SortingLayer::UI}})
        .Field("order", &Canvas::SetSortingOrder)
        .Field("ownSorting", &Canvas::SetOwnSorting);
static const RegisterComponent s_raycaster = ComponentFields<Raycaster>("Raycaster");
static const RegisterComponent s_canvasScaler =
    ComponentFields<CanvasScaler>("CanvasScaler")
        .Field("resolution", &CanvasScaler::SetReferenceResolution)
        .Field("match", &CanvasScaler::SetMatch);

}  // namespace engine
