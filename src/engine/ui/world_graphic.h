#pragma once
#include <vector>

#include "engine/draw/sprite.h"
#include "engine/ui/graphic.h"

namespace engine {

// Something seen in the world, outside of any canvas. What a camera shows is drawn by sorting layer, then by
// order; canvases before the camera take part with their own order, on layer 0.
class WorldGraphic : public Graphic {
  public:
    void SetSorting(int layer, int order);
    int GetSortingLayer() const { return m_sortingLayer; }
    void SetSortingLayer(int layer) { SetSorting(layer, m_sortingOrder); }
    int GetSortingOrder() const { return m_sortingOrder; }
    void SetSortingOrder(int order) { SetSorting(m_sortingLayer, order); }

    static const std::vector<WorldGraphic*>& GetAll();

    void OnActivate() override;
    void OnDeactivate() override;

  private:
    int m_sortingLayer = 0;
    int m_sortingOrder = 0;
};

// A sprite in the world, as large as its picture at 100 pixels for each unit, around the node's place.
class SpriteView : public WorldGraphic {
  public:
    static constexpr float PIXELS_PER_UNIT = 100;

    const SpriteRef& GetSprite() const { return m_sprite; }
    void SetSprite(SpriteRef sprite);
    void OnDraw(DrawContext& context) override;

  private:
    SpriteRef m_sprite;
};

}  // namespace engine
