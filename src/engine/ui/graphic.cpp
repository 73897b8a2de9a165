#include "engine/ui/graphic.h"

#include "engine/scene/component_type.h"
#include "engine/ui/draw_context.h"

namespace engine {
namespace {

constexpr float SAME_SCALE = 0.001f;  // a smaller difference is no more than half a pixel

}  // namespace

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

float Graphic::ChooseTextureScale(const DrawContext& context, const Transform2& toScreen) {
    const float across = std::hypot(toScreen.a, toScreen.b), up = std::hypot(toScreen.c, toScreen.d);
    const bool isPlain = std::abs(across - context.pixelsPerUnit) < SAME_SCALE * across;
    const bool isEven = std::abs(across - up) < SAME_SCALE * across;
    if (isPlain || !isEven) return context.pixelsPerUnit;
    if (std::abs(across - m_drawnScale) < SAME_SCALE * across) return m_drawnScale;
    const bool isNew = std::exchange(m_drawnScale, across) == 0;
    // Parts of pages come in growing, while a map just stands there: it isn't made twice.
    if (isNew && !GetNode().HasRect()) return across;
    MarkChanged();  // a last time when it rests
    return context.pixelsPerUnit;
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
