#pragma once
#include "engine/figure/figure.h"
#include "engine/ui/world_graphic.h"

namespace engine {

class Node;
struct FieldContext;

// What a template's field says of a figure: a skeleton by name.
bool ReadField(std::string_view text, const FieldContext& context, SkeletonRef& value);

// Shows a figure among the things of the world; its feet stand at the node's place.
class WorldFigure : public WorldGraphic {
  public:
    Figure& GetFigure() { return m_figure; }
    void SetSkeleton(SkeletonRef skeleton) { m_figure.SetSkeleton(std::move(skeleton)); }
    void SetAnimation(std::string animation) { m_startAnimation = std::move(animation); }

    void OnStart() override;
    void OnFrame() override;
    void OnDrawWorld(DrawContext& context) override;

  private:
    Figure m_figure;
    std::string m_startAnimation;  // played round and round from the start
};

// Shows a figure on a canvas; its feet stand on the node's pivot.
class CanvasFigure : public Graphic {
  public:
    Figure& GetFigure() { return m_figure; }
    void SetSkeleton(SkeletonRef skeleton) { m_figure.SetSkeleton(std::move(skeleton)); }
    void SetAnimation(std::string animation) { m_startAnimation = std::move(animation); }

    void OnStart() override;
    void OnFrame() override;
    void OnDraw(DrawContext& context) override;

  private:
    Figure m_figure;
    std::string m_startAnimation;
};

// The figure that the node shows, in whichever of the two ways; nothing when it shows none.
Figure* FindFigure(const Node& node);

}  // namespace engine
