#include "engine/figure/figure_views.h"

#include "engine/scene/asset_finder.h"
#include "engine/scene/component_type.h"
#include "engine/scene/engine.h"
#include "engine/ui/draw_context.h"

namespace engine {
namespace {

void PlayFromStart(Figure& figure, const std::string& animation) {
    if (!animation.empty() && figure.GetAnimation().empty()) figure.Play(animation, true);
}

}  // namespace

bool ReadField(std::string_view text, const FieldContext& context, SkeletonRef& value) {
    value = context.assets ? context.assets->FindSkeleton(text) : nullptr;
    return value != nullptr;
}

void WorldFigure::OnStart() { PlayFromStart(m_figure, m_startAnimation); }

void WorldFigure::OnFrame() {
    m_figure.Step(Engine::Current().GetDeltaTime());
    if (m_figure.TakeChange()) MarkChanged();
}

void WorldFigure::OnDrawWorld(DrawContext& context) {
    const Transform2 toScreen = GetScreenTransform(context);
    m_figure.Draw(context.painter, toScreen, m_figure.GetScale(), ChooseTextureScale(context, toScreen),
                  GetColor(context));
}

void CanvasFigure::OnStart() { PlayFromStart(m_figure, m_startAnimation); }

void CanvasFigure::OnFrame() {
    m_figure.Step(Engine::Current().GetDeltaTime());
    if (m_figure.TakeChange()) MarkChanged();
}

void CanvasFigure::OnDraw(DrawContext& context) {
    const Transform2 toScreen = GetScreenTransform(context);
    m_figure.Draw(context.painter, toScreen, m_figure.GetScale() / Figure::PLAIN_SCALE,
                  ChooseTextureScale(context, toScreen), GetColor(context));
}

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
