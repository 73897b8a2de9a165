#pragma once
#include <cstdint>
#include <vector>

#include "engine/base/geometry.h"

namespace engine {

class Canvas;
class Node;
class Painter;
class Scene;

// Puts the scene on the screen and tells what a finger touches: the two ends of the same order.
class SceneView {
  public:
    explicit SceneView(Scene& scene) : m_scene(scene) {}

    // False when nothing has changed since the last picture, which then still stands.
    bool Draw(Painter& painter);
    // What lies under a screen point, the foremost first.
    void HitTest(Vec2 screenPoint, std::vector<Node*>& hits) const;

  private:
    Scene& m_scene;
    uint64_t m_drawnChange = 0;
    const Painter* m_drawnOn = nullptr;
};

}  // namespace engine
