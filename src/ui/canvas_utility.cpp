/*
 * Converts a UI node's place from layout units to screen pixels, using the canvas scaler and the
 * root canvas's camera that it finds above the node. GetScreenRect joins the corner with the
 * scaled size.
 */
#include "ui/canvas_utility.h"

#include "engine/scene/node.h"
#include "engine/ui/camera.h"
#include "engine/ui/canvas.h"
#include "engine/ui/screen.h"

namespace game {

using engine::Camera;
using engine::Canvas;
using engine::Node;
using engine::Rect;
using engine::Vec2;

Vec2 CanvasUtility::GetScreenScaleFactor(const Node& rt) {
    const auto* scaler = rt.GetInParents<engine::CanvasScaler>();
    if (!scaler) return {1, 1};
    const Vec2 screen = engine::Screen::GetSize(), reference = scaler->GetReferenceResolution();
    // A reference width of 1920 on a screen of 960 gives 2.
    return {reference.x / screen.x, reference.y / screen.y};
}

Camera* CanvasUtility::GetRootCanvasCamera(const Node& rt) {
    Canvas* canvas = engine::FindCanvas(rt);
    // Asks the root canvas, since the nearest one may be nested in it.
    return canvas ? canvas->GetRootCanvas().GetCamera() : nullptr;
}

Vec2 CanvasUtility::GetScreenPosition(const Node& rt) {
    const Vec2 corner = rt.GetWorldTransform().Apply(rt.GetRect().Min());
    const Camera* camera = GetRootCanvasCamera(rt);
    // Without a camera, world positions already are screen pixels.
    return camera ? camera->WorldToScreen(corner) : corner;
}

Rect CanvasUtility::GetScreenRect(const Node& rt) {
    const Vec2 corner = GetScreenPosition(rt), size = rt.GetSize(), scale = GetScreenScaleFactor(rt);
    // Divides, because the factor is units for each pixel: 200 units at a factor of 2 are 100
    // pixels.
    return {corner.x, corner.y, size.x / scale.x, size.y / scale.y};
}

Rect RectTransformExtension::bounds(const Node& rt) { return {0, 0, rt.GetWidth(), rt.GetHeight()}; }

}  // namespace game
