#include "engine/ui/canvas_group.h"

#include "engine/draw/painter.h"
#include "engine/scene/component_type.h"
#include "engine/ui/draw_context.h"

namespace engine {

void CanvasGroup::SetAlpha(float alpha) {
    if (m_alpha == alpha) return;
    m_alpha = alpha;
    if (IsActive()) GetNode().MarkChanged();
}

bool CanvasGroup::IsInteractable(const Node& node) {
    for (const Node* each = &node; each; each = each->GetParent())
        if (const auto* group = each->Get<CanvasGroup>();
            group && group->IsActive() && !group->m_isInteractable)
            return false;
    return true;
}

float CanvasGroup::GetAlphaAbove(const Node& node) {
    float alpha = 1;
    for (const Node* each = node.GetParent(); each; each = each->GetParent())
        if (const auto* group = each->Get<CanvasGroup>(); group && group->IsActive()) alpha *= group->m_alpha;
    return alpha;
}

void CanvasGroup::OnDraw(DrawContext& context) {
    m_outerAlpha = context.alpha;
    context.alpha *= m_alpha;
}

void CanvasGroup::OnDrawEnd(DrawContext& context) { context.alpha = m_outerAlpha; }

Tween TweenAlpha(CanvasGroup& group, float to, float seconds) {
    return Tween::Change<float>(
        group, [&group] { return group.GetAlpha(); }, [&group](float alpha) { group.SetAlpha(alpha); }, to,
        seconds);
}

void Mask::OnDraw(DrawContext& context) {
    const Transform2 toScreen = context.worldToScreen * GetNode().GetWorldTransform();
    const Rect rect = GetNode().GetRect();
    const Vec2 a = toScreen.Apply(rect.Min()), b = toScreen.Apply(rect.Max());
    Vec2 min{std::min(a.x, b.x), std::min(a.y, b.y)}, max{std::max(a.x, b.x), std::max(a.y, b.y)};
    if (!context.clips.empty()) {
        const Rect& outer = context.clips.back();
        min = {std::max(min.x, outer.x), std::max(min.y, outer.y)};
        max = {std::min(max.x, outer.MaxX()), std::min(max.y, outer.MaxY())};
    }
    context.clips.push_back({min.x, min.y, std::max(max.x - min.x, 0.0f), std::max(max.y - min.y, 0.0f)});
    context.painter.SetClip(context.clips.back());
}

void Mask::OnDrawEnd(DrawContext& context) {
    context.clips.pop_back();
    context.painter.SetClip(context.clips.empty() ? std::nullopt : std::optional(context.clips.back()));
}

static const RegisterComponent s_group = ComponentFields<CanvasGroup>("CanvasGroup")
                                             .Field("alpha", &CanvasGroup::SetAlpha)
                                             .Field("interactable", &CanvasGroup::SetInteractable)
                                             .Field("blocksTouches", &CanvasGroup::SetBlocksTouches);
static const RegisterComponent s_mask = ComponentFields<Mask>("Mask");

}  // namespace engine
