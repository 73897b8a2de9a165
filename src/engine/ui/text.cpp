#include "engine/ui/text.h"

#include "engine/draw/painter.h"
#include "engine/scene/component_type.h"
#include "engine/ui/draw_context.h"

namespace engine {

Text::Text() { SetTouchTarget(false); }
Text::~Text() = default;

void Text::Forget() {
    m_preferredWidth.reset();
    m_preferredHeight.reset();
    m_layout.reset();
    m_texture.reset();
    if (!IsActive()) return;
    GetNode().MarkLayout();
    MarkChanged();
}

void Text::OnResize() {
    m_layout.reset();
    m_texture.reset();
    // Another width may need more lines, which is news to whoever has asked for the height.
    const std::optional<float> height = m_preferredHeight;
    if (IsActive() && height && *height != GetPreferredHeight()) GetNode().MarkLayout();
}

void Text::SetText(std::string text) {
    if (m_text == text) return;
    m_text = std::move(text);
    Forget();
}

void Text::SetStyle(const TextStyle& style) {
    if (m_style == style) return;
    m_style = style;
    Forget();
}

void Text::SetScroll(Vec2 scroll) {
    if (m_scroll == scroll) return;
    m_scroll = scroll;
    m_texture.reset();
    MarkChanged();
}

const TextLayout& Text::GetLayout() const {
    if (!m_layout) {
        TextStyle style = m_style;
        style.color = m_color.WithAlpha(1);
        m_layout = std::make_unique<TextLayout>(m_text, style, GetNode().GetSize());
    }
    return *m_layout;
}

// Layouts ask in every pass, and setting a text in lines is the dearest thing that they ask for.
float Text::GetPreferredWidth() const {
    if (!m_preferredWidth) m_preferredWidth = TextLayout::GetPreferredWidth(m_text, m_style);
    return *m_preferredWidth;
}

float Text::GetPreferredHeight() const {
    const float width = GetNode().GetWidth();
    if (!m_preferredHeight || m_measuredWidth != width)
        m_preferredHeight = TextLayout::GetPreferredHeight(m_text, m_style, width);
    m_measuredWidth = width;
    return *m_preferredHeight;
}

// From the upper left corner of the text's box, as it is before it is scrolled.
Rect Text::GetShownInk() const {
    Rect ink = GetLayout().GetInkRect();
    if (!m_scroll) return ink;
    const Vec2 box = GetNode().GetSize(), extent = GetLayout().GetExtent();
    const auto cut = [](float& start, float& length, float from, float to) {
        const float end = std::min(start + length, to);
        start = std::max(start, from);
        length = std::max(end - start, 0.0f);
    };
    // What fits keeps its outline and whatever else leans out of the box a little.
    if (extent.x > box.x || m_scroll->x != 0) cut(ink.x, ink.width, m_scroll->x, m_scroll->x + box.x);
    if (extent.y > box.y && GetLayout().GetLines().size() > 1)
        cut(ink.y, ink.height, m_scroll->y, m_scroll->y + box.y);
    return ink;
}

void Text::OnDraw(DrawContext& context) {
    const Color color = GetColor(context);
    if (m_text.empty() || color.a == 0) return;
    const Color opaque = color.WithAlpha(1);
    const Transform2 toScreen = GetScreenTransform(context);
    const float scale = ChooseTextureScale(context, toScreen);
    const bool isSame = m_texture && m_texturePainter == &context.painter && m_textureScale == scale &&
                        m_textureColor == opaque;
    if (!isSame) {
        // What was set in lines before, to measure it, may have another colour.
        if (!m_texture || !(m_textureColor == opaque)) m_layout.reset();
        const Rect ink = GetShownInk();
        m_texture = context.painter.MakeTexture(GetLayout().Draw(scale, ink));
        m_texturePainter = &context.painter;
        m_textureScale = scale;
        m_textureColor = opaque;
        m_textureRect = {ink.x - GetScroll().x, ink.y - GetScroll().y,
                         float(m_texture->GetWidth()) / m_textureScale,
                         float(m_texture->GetHeight()) / m_textureScale};
    }
    // The layout counts downwards from the box's top, the node upwards from its pivot.
    const Rect box = GetNode().GetRect();
    const Rect rect{box.x + m_textureRect.x, box.MaxY() - m_textureRect.MaxY(), m_textureRect.width,
                    m_textureRect.height};
    context.painter.Draw(*m_texture, rect, toScreen, {255, 255, 255, color.a});
}

static const RegisterComponent s_text =
    ComponentFields<Text, Graphic>("Text")
        .Field("text", &Text::SetText)
        .Field("font", &Text::SetFont, {{"regular", FontStyle::Regular}, {"bold", FontStyle::Bold}})
        .Field("size", &Text::SetFontSize)
        .Field("align", &Text::SetAlignment,
               {{"top-left", TextAlignment::UpperLeft},
                {"top", TextAlignment::UpperCenter},
                {"top-right", TextAlignment::UpperRight},
                {"left", TextAlignment::MiddleLeft},
                {"center", TextAlignment::MiddleCenter},
                {"right", TextAlignment::MiddleRight},
                {"bottom-left", TextAlignment::LowerLeft},
                {"bottom", TextAlignment::LowerCenter},
                {"bottom-right", TextAlignment::LowerRight}})
        .Field("bestFit", &Text::SetBestFit)
        .Field("minSize", &Text::SetMinSize)
        .Field("maxSize", &Text::SetMaxSize)
        .Field("rich", &Text::SetRich)
        .Field("wrap", &Text::SetWraps)
        .Field("lineSpacing", &Text::SetLineSpacing)
        .Field("outline", &Text::SetOutline)
        .Field("outlineColor", &Text::SetOutlineColor)
        .Field("shadow", &Text::SetShadow)
        .Field("shadowColor", &Text::SetShadowColor);

}  // namespace engine
