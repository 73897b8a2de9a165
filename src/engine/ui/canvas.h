#pragma once
#include <optional>
#include <vector>

#include "engine/base/geometry.h"
#include "engine/scene/component.h"
#include "engine/ui/sorting_layer.h"

namespace engine {

class Camera;
class Canvas;

enum class CanvasMode { Overlay, Camera, World };

// Makes its node a UI that fills the screen: on top of everything, or drawn through a camera among what else
// that camera shows. In the mode World it is a thing of the world, such as the sign of a building: it keeps its
// place and size, and is sorted, shown and touched with the sprites around it. A canvas below another one belongs
// to it, but may have a sorting order of its own.
class Canvas : public Component {
  public:
    CanvasMode GetMode() const { return m_mode; }
    void SetMode(CanvasMode mode);
    Camera* GetCamera() const { return m_camera.Get(); }
    void SetCamera(Camera* camera);  // also chooses the camera mode
    // The camera that its root canvas is seen through; nothing on top of all cameras.
    Camera* FindShowingCamera();
    int GetSortingOrder() const { return m_sortingOrder; }
    void SetSortingOrder(int order);
    SortingLayer GetSortingLayer() const { return m_sortingLayer; }
    void SetSortingLayer(SortingLayer layer);  // matters before a camera only
    bool HasOwnSorting() const { return m_hasOwnSorting; }
    void SetOwnSorting(bool hasOwnSorting);

    bool IsRoot() const;
    Canvas& GetRootCanvas();
    // Screen pixels for each unit of its layout.
    float GetScaleFactor() const { return m_scaleFactor; }
    void SetScaleFactor(float scale);
    // Where the world lies on the screen, for everything on this canvas.
    Transform2 GetWorldToScreen();
    // Pixels for each unit of its layout, wherever it stands.
    float GetPixelsPerUnit();
    // Whether fingers reach it: it has a Raycaster, or belongs to a canvas that has one.
    bool IsTouchable() const;

    // The active ones, the hindmost first; those on top of all cameras last.
    static std::vector<Canvas*> GetAll();

    void OnActivate() override;
    void OnDeactivate() override;
    void OnLateFrame() override { Fit(); }
    void OnDrawWorld(DrawContext&) override {}  // the view draws it, in the order of the world

  private:
    void Fit();
    void MarkChanged() const;

    CanvasMode m_mode = CanvasMode::Overlay;
    Ref<Camera> m_camera;
    SortingLayer m_sortingLayer = SortingLayer::UI;
    int m_sortingOrder = 0;
    bool m_hasOwnSorting = false;
    float m_scaleFactor = 1;
};

// Lets fingers reach the canvas on its node.
class Raycaster : public Component {};

// Scales a canvas so that a layout made for one size fills any screen: by its width (match 0), by its height
// (1), or by something between.
class CanvasScaler : public Component {
  public:
    void SetReferenceResolution(Vec2 size) { m_referenceResolution = size; }
    Vec2 GetReferenceResolution() const { return m_referenceResolution; }
    void SetMatch(float match) { m_match = match; }
    float GetMatch() const { return m_match; }

    void OnActivate() override { Apply(); }
    void OnLateFrame() override { Apply(); }

  protected:
    void Apply();

  private:
    Vec2 m_referenceResolution{750, 1334};
    float m_match = 0;
};

// The canvas that draws a node; nothing outside of any.
Canvas* FindCanvas(const Node& node);
// The camera that shows a thing of the world: the first one of its layer.
Camera* FindCameraOfWorld(const Node& node);
// A screen point in the space of a node; nothing when the node isn't on a canvas or is squeezed flat.
std::optional<Vec2> ScreenToLocal(const Node& node, Vec2 screenPoint);
// The same for any space that `toScreen` places.
std::optional<Vec2> ScreenToLocal(const Transform2& toScreen, Vec2 screenPoint);
Vec2 LocalToScreen(const Node& node, Vec2 point);  // also of a thing of the world

}  // namespace engine
