#pragma once
#include "engine/draw/sprite.h"
#include "engine/ui/graphic.h"
#include "engine/ui/sorting_layer.h"

namespace engine {

// Something of the world, outside of any canvas. What a camera shows is drawn by sorting layer, then by
// order; equal ones follow each other as in the tree. Fingers reach the touchable ones through a
// WorldRaycaster.
class WorldGraphic : public Graphic {
  public:
    WorldGraphic() { SetTouchTarget(false); }

    void SetSorting(SortingLayer layer, int order);
    SortingLayer GetSortingLayer() const { return m_sortingLayer; }
    void SetSortingLayer(SortingLayer layer) { SetSorting(layer, m_sortingOrder); }
    int GetSortingOrder() const { return m_sortingOrder; }
    void SetSortingOrder(int order) { SetSorting(m_sortingLayer, order); }

    void OnDrawWorld(DrawContext&) override {}

  private:
    SortingLayer m_sortingLayer = SortingLayer::Default;
    int m_sortingOrder = 0;
};

// A sprite in the world, as large as its picture at 100 pixels for each unit, around the node's place.
class SpriteView : public WorldGraphic {
  public:
    static constexpr float PIXELS_PER_UNIT = 100;

    const SpriteRef& GetSprite() const { return m_sprite; }
    void SetSprite(SpriteRef sprite);

    bool IsTouchedAt(Vec2 point) const override { return m_sprite && GetPictureRect().Contains(point); }
    void OnDrawWorld(DrawContext& context) override;

  private:
    Rect GetPictureRect() const;

    SpriteRef m_sprite;
};

// Keeps everything on and below its node together: nothing else comes between them, whatever their orders.
class SortingGroup : public WorldGraphic {};

// An unseen rectangle around the node's place that takes touches, for whatever is drawn there.
class TouchArea : public WorldGraphic {
  public:
    TouchArea() { SetTouchTarget(true); }
    void SetSize(Vec2 size) { m_size = size; }
    Vec2 GetOffset() const { return m_offset; }
    void SetOffset(Vec2 offset) { m_offset = offset; }
    Rect GetArea() const;

    bool IsTouchedAt(Vec2 point) const override { return GetArea().Contains(point); }

  private:
    Vec2 m_size{1, 1};
    Vec2 m_offset;
};

// Lets fingers reach what the camera on its node shows of the world.
class WorldRaycaster : public Component {};

}  // namespace engine
