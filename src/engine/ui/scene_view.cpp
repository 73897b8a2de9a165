#include "engine/ui/scene_view.h"

#include "engine/draw/painter.h"
#include "engine/scene/scene.h"
#include "engine/ui/camera.h"
#include "engine/ui/canvas.h"
#include "engine/ui/canvas_group.h"
#include "engine/ui/draw_context.h"
#include "engine/ui/world_graphic.h"

namespace engine {
namespace {

bool IsSortedAlone(const Canvas& canvas) { return canvas.IsRoot() || canvas.HasOwnSorting(); }

// Whether this is an inner canvas that is switched off or has its own place in the order.
bool IsDrawnApart(const Component& component, const Canvas& outer) {
    const auto* inner = dynamic_cast<const Canvas*>(&component);
    return inner && inner != &outer && (!inner->IsActive() || inner->HasOwnSorting());
}

void DrawTree(const Node& node, DrawContext& context, uint32_t layers, const Canvas& canvas) {
    if (!node.IsActiveInTree()) return;
    const auto components = node.GetComponents();
    for (const auto& component : components)
        if (IsDrawnApart(*component, canvas)) return;
    const bool isShown = layers & 1u << node.GetLayer();
    for (const auto& component : components)
        if (component->IsActive() && component->Takes(Component::DRAW) &&
            (isShown || component->Takes(Component::DRAW_END)))
            component->OnDraw(context);
    for (const auto& child : node.GetChildren()) DrawTree(*child, context, layers, canvas);
    for (auto component = components.rbegin(); component != components.rend(); ++component)
        if ((*component)->IsActive() && (*component)->Takes(Component::DRAW_END))
            (*component)->OnDrawEnd(context);
}

void DrawCanvas(Canvas& canvas, Painter& painter, uint32_t layers) {
    DrawContext context{painter, canvas.GetWorldToScreen(), canvas.GetRootCanvas().GetScaleFactor()};
    DrawTree(canvas.GetNode(), context, layers, canvas);
}

// Everything that one camera shows, the hindmost first.
struct Shown {
    int layer;
    int order;
    Canvas* canvas;
    WorldGraphic* graphic;
};

std::vector<Shown> CollectShown(const Camera& camera, const std::vector<Canvas*>& canvases) {
    std::vector<Shown> shown;
    for (Canvas* canvas : canvases) {
        const Canvas& root = canvas->GetRootCanvas();
        if (IsSortedAlone(*canvas) && root.GetMode() == CanvasMode::Camera && root.GetCamera() == &camera)
            shown.push_back({0, canvas->GetSortingOrder(), canvas, nullptr});
    }
    for (WorldGraphic* graphic : WorldGraphic::GetAll())
        if (camera.GetLayers() & 1u << graphic->GetNode().GetLayer())
            shown.push_back({graphic->GetSortingLayer(), graphic->GetSortingOrder(), nullptr, graphic});
    std::stable_sort(shown.begin(), shown.end(), [](const Shown& a, const Shown& b) {
        return std::pair(a.layer, a.order) < std::pair(b.layer, b.order);
    });
    return shown;
}

struct Touch {
    Vec2 point;
    Transform2 worldToScreen;
    std::vector<Node*>& hits;
};

// In drawing order: the foremost comes last.
void TouchTree(Node& node, const Touch& touch, const Canvas& canvas) {
    if (!node.IsActiveInTree()) return;
    const Transform2 toScreen = touch.worldToScreen * node.GetWorldTransform();
    const Vec2 local = toScreen.Inverse().Apply(touch.point);
    const Rect rect = node.GetRect();
    const bool isInside = rect.Contains(local);
    bool isTouched = false;
    for (const auto& component : node.GetComponents()) {
        if (IsDrawnApart(*component, canvas)) return;
        if (!component->IsActive()) continue;
        if (const auto* group = dynamic_cast<const CanvasGroup*>(component.get());
            group && !group->BlocksTouches())
            return;
        if (!isInside && dynamic_cast<const Mask*>(component.get())) return;
        const auto* graphic = isInside ? dynamic_cast<const Graphic*>(component.get()) : nullptr;
        isTouched = isTouched || (graphic && graphic->IsTouchTarget() && graphic->IsTouchedAt(local));
    }
    if (isTouched) touch.hits.push_back(&node);
    for (const auto& child : node.GetChildren()) TouchTree(*child, touch, canvas);
}

}  // namespace

bool SceneView::Draw(Painter& painter) {
    if (m_drawnChange == m_scene.GetChangeCount() && m_drawnOn == &painter) return false;
    m_drawnChange = m_scene.GetChangeCount();
    m_drawnOn = &painter;

    painter.SetClip({});
    painter.Clear({0, 0, 0, 255});
    const std::vector<Canvas*> canvases = Canvas::GetAll();
    for (const Camera* camera : Camera::GetAll()) {
        if (camera->GetClear() == CameraClear::Color)
            painter.FillRect({0, 0, float(painter.GetWidth()), float(painter.GetHeight())},
                             camera->GetClearColor());
        for (const Shown& shown : CollectShown(*camera, canvases)) {
            if (shown.canvas) {
                DrawCanvas(*shown.canvas, painter, camera->GetLayers());
                continue;
            }
            DrawContext context{painter, camera->GetWorldToScreen(), camera->GetPixelsPerUnit()};
            shown.graphic->OnDraw(context);
        }
    }
    for (Canvas* canvas : canvases) {
        const Canvas& root = canvas->GetRootCanvas();
        // A canvas whose camera has gone is shown on top rather than not at all.
        if (IsSortedAlone(*canvas) && (root.GetMode() == CanvasMode::Overlay || !root.GetCamera()))
            DrawCanvas(*canvas, painter, 0xffffffff);
    }
    return true;
}

void SceneView::HitTest(Vec2 screenPoint, std::vector<Node*>& hits) const {
    for (Canvas* canvas : Canvas::GetAll())
        if (IsSortedAlone(*canvas) && canvas->IsTouchable())
            TouchTree(canvas->GetNode(), {screenPoint, canvas->GetWorldToScreen(), hits}, *canvas);
    std::reverse(hits.begin(), hits.end());
}

}  // namespace engine
