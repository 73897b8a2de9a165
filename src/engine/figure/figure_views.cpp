#include "engine/figure/figure_views.h"

#include "engine/scene/asset_finder.h"
#include "engine/scene/component_type.h"
#include "engine/scene/engine.h"
#include "engine/scene/swaying.h"
#include "engine/ui/draw_context.h"
#include "engine/ui/shade.h"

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
    if (m_figure.IsLooping() && Shade::Covers(this->GetNode())) return;
    m_figure.Step(Engine::Current().GetDeltaTime());
    if (!m_figure.TakeChange()) return;
    const Swaying swaying(m_figure.IsLooping());
    this->MarkChanged();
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

// A movement that the figure doesn't know would show all of its faces at once.
template <class View, class Base>
ComponentFields<View, Base> MakeFields(const char* name) {
    ComponentFields<View, Base> type(name);
    type.Field("skeleton", &View::SetSkeleton);
    type.fields.push_back(
        {"animation", [](Component& component, std::string_view animation, const FieldContext&) {
             auto& view = static_cast<View&>(component);
             view.SetAnimation(std::string(animation));
             return !view.GetFigure().GetSkeleton() || view.GetFigure().HasAnimation(animation);
         }});
    return type;
}
static const RegisterComponent s_worldFigure = MakeFields<WorldFigure, WorldGraphic>("WorldFigure");
static const RegisterComponent s_canvasFigure = MakeFields<CanvasFigure, Graphic>("CanvasFigure");

}  // namespace engine
