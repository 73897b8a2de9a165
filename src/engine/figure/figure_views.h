#pragma once
#include "engine/figure/figure.h"
#include "engine/ui/world_graphic.h"

namespace engine {

class Node;
struct FieldContext;

// What a template's field says of a figure: a skeleton by name.
bool ReadField(std::string_view text, const FieldContext& context, SkeletonRef& value);

// A figure that lives on its node. `Base` is the kind of graphic that shows it.
template <class Base>
class FigureView : public Base {
  public:
    Figure& GetFigure() { return m_figure; }
    void SetSkeleton(SkeletonRef skeleton) { m_figure.SetSkeleton(std::move(skeleton)); }
    void SetAnimation(std::string animation) { m_startAnimation = std::move(animation); }

    void OnStart() override;
    void OnFrame() override;

  protected:
    // A pixel of the figure's pictures becomes `unit` long in the node's space.
    void DrawFigure(DrawContext& context, float unit);

  private:
    Figure m_figure;
    std::string m_startAnimation;  // played round and round from the start
};

// Shows a figure among the things of the world; its feet stand at the node's place.
class WorldFigure : public FigureView<WorldGraphic> {
  public:
    void OnDrawWorld(DrawContext& context) override { DrawFigure(context, GetFigure().GetScale()); }
};

// Shows a figure on a canvas; its feet stand on the node's pivot.
class CanvasFigure : public FigureView<Graphic> {
  public:
    void OnDraw(DrawContext& context) override {
        DrawFigure(context, GetFigure().GetScale() / Figure::PLAIN_SCALE);
    }
};

// The figure that the node shows, in whichever of the two ways; nothing when it shows none.
Figure* FindFigure(const Node& node);

}  // namespace engine
