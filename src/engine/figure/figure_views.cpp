#include "engine/figure/figure_views.h"

#include "engine/scene/asset_finder.h"
#include "engine/scene/component_type.h"
#include "engine/scene/engine.h"
#include "engine/ui/draw_context.h"

namespace engine {

bool ReadField(std::string_view text, const FieldContext& context, SkeletonRef& value) {
    value = context.assets ? context.assets->FindSkeleton(text) : nullptr;
    return value != nullptr;
}

template <class Base>
void FigureView<Base>::OnStart() {
    if (!m_startAnimation.empty() && m_figure.GetAnimation().empty()) m_figure.Play(m_startAnimation, true);
}

template <class Base>
void FigureView<Base>::OnFrame() {
    m_figure.Step(Engine::Current().GetDeltaTime());
    if (m_figure.TakeChange()) this->MarkChanged();
}

template <class Base>
void FigureView<Base>::DrawFigure(DrawContext& context, float unit) {
    const Transform2 toScreen = this->GetScreenTransform(context);
    m_figure.Draw(context.painter, toScreen, unit, this->ChooseTextureScale(context, toScreen),
                  this->GetColor(context));
}

template class FigureView<WorldGraphic>;
template class FigureView<Graphic>;

Figure* FindFigure(const Node& node) {
    if (auto* figure = node.Get<WorldFigure>()) return &figure->GetFigure();
    if (auto* figure = node.Get<CanvasFigure>()) return &figure->GetFigure();
    return nullptr;
}

static const RegisterComponent s_worldFigure = ComponentFields<WorldFigure, WorldGraphic>("WorldFigure")
                                                   .Field("skeleton", &WorldFigure::SetSkeleton)
                                                   .Field("animation", &WorldFigure::SetAnimation);
static const RegisterComponent s_canvasFigure = ComponentFields<CanvasFigure, Graphic>("CanvasFigure")
                                                    .Field("skeleton", &CanvasFigure::SetSkeleton)
                                                    .Field("animation", &CanvasFigure::SetAnimation);

}  // namespace engine
