#pragma once
#include "engine/base/geometry.h"

namespace engine {
class Camera;
class Node;
}  // namespace engine

namespace game {

// Where UI elements lie on the screen.
class CanvasUtility {
  public:
    // Units of the reference layout for each screen pixel; (1, 1) where nothing scales the canvas.
    static engine::Vec2 GetScreenScaleFactor(const engine::Node& rt);
    // The camera that draws the element's canvas; nothing for one that lies on top of all cameras.
    static engine::Camera* GetRootCanvasCamera(const engine::Node& rt);
    static engine::Vec2 GetScreenPosition(const engine::Node& rt);  // of the lower left corner, in pixels
    // From that corner, with the size that the element has in the reference layout, turned into pixels.
    static engine::Rect GetScreenRect(const engine::Node& rt);
};

class RectTransformExtension {
  public:
    static engine::Rect screenRect(const engine::Node& rt) { return CanvasUtility::GetScreenRect(rt); }
    static engine::Rect bounds(const engine::Node& rt);  // its own size, from (0, 0)
};

}  // namespace game
