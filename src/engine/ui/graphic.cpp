#include "engine/ui/graphic.h"

#include "engine/scene/component_type.h"
#include "engine/ui/draw_context.h"

namespace engine {

void Graphic::MarkChanged() const {
    // Fields are set by templates before the component has a node.
    if (IsActive()) GetNode().MarkChanged();
}

void Graphic::SetColor(Color color) {
    if (m_color == color) return;
    m_color = color;
    MarkChanged();
}

Transform2 Graphic::GetScreenTransform(const DrawContext& context) const {
    return context.worldToScreen * GetNode().GetWorldTransform();
}

Color Graphic::GetColor(const DrawContext& context) const {
    return context.alpha >= 1 ? m_color : m_color.WithAlpha(GetAlpha() * context.alpha);
}

Tween TweenColor(Graphic& graphic, Color to, float seconds) {
    return Tween::Change<Color>(
        graphic, [&graphic] { return graphic.GetColor(); },
        [&graphic](Color color) { graphic.SetColor(color); }, to, seconds);
}

Tween TweenAlpha(Graphic& graphic, float to, float seconds) {
    return Tween::Change<float>(
        graphic, [&graphic] { return graphic.GetAlpha(); },
        [&graphic](float alpha) { graphic.SetAlpha(alpha); }, to, seconds);
}

static const RegisterComponent s_graphic =
    ComponentFields<Graphic>()
        .Field("color", static_cast<void (Graphic::*)(Color)>(&Graphic::SetColor))
        .Field("touchable", &Graphic::SetTouchTarget);

}  // namespace engine
