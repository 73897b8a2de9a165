#include "ui/widgets/progress_bar.h"

#include "app/localized_text.h"
#include "engine/scene/component_type.h"
#include "engine/ui/image.h"
#include "engine/ui/text.h"

namespace game {

using engine::Node;
using engine::Vec2;

engine::Image* ProgressBar::AddPart(const char* name, engine::SpriteRef sprite, engine::ImageMode mode) {
    Node* part = GetNode().CreateChild(name);
    part->SetPivot({0, 0.5f});
    auto* image = part->Add<engine::Image>();
    image->SetTouchTarget(false);
    image->SetSprite(std::move(sprite));
    image->SetMode(mode);
    return image;
}

void ProgressBar::Init(float width, float height, engine::SpriteRef bg, engine::SpriteRef filler,
                       engine::ImageMode bgType, engine::ImageMode fillerType, int filterOffsetX,
                       int filterOffsetY) {
    GetNode().GiveRect();
    GetNode().SetSize({width, height});
    m_filterOffsetX = filterOffsetX;

    m_bg = AddPart("bg", std::move(bg), bgType);
    Node& back = m_bg->GetNode();
    back.SetAnchors({0, 0}, {1, 1});
    back.SetAnchoredPosition({0, 0});
    back.SetSize({width, height});

    m_filler = AddPart("filler", std::move(filler), fillerType);
    Node& front = m_filler->GetNode();
    front.SetAnchors({0, 0.5f}, {0, 0.5f});
    front.SetAnchoredPosition({float(-filterOffsetX), 0});
    front.SetSize({0, height + 2 * float(filterOffsetY)});
}

void ProgressBar::UpdateContents(float progress) { Run(ShowNextFrame(progress)); }

engine::Routine ProgressBar::ShowNextFrame(float progress) {
    co_await engine::NextFrame();
    if (m_filler)
        m_filler->GetNode().SetSize(engine::Axis::Horizontal,
                                    progress * (GetNode().GetWidth() + 2 * float(m_filterOffsetX)));
}

float ProgressBar::fillerHeadPositionX() const {
    if (!m_filler) return 0;
    const Node& filler = m_filler->GetNode();
    return filler.GetWorldTransform().Apply({filler.GetRect().MaxX(), filler.GetRect().MaxY()}).x;
}

void TextProgressBar::Init(float width, float height, engine::SpriteRef bg, engine::SpriteRef filler,
                           engine::ImageMode bgType, engine::ImageMode fillerType, int filterOffsetX,
                           int filterOffsetY) {
    ProgressBar::Init(width, height, std::move(bg), std::move(filler), bgType, fillerType, filterOffsetX,
                      filterOffsetY);
    Node* node = GetNode().CreateChild("Text");
    node->SetAnchoredPosition({0, 0});
    node->SetSize({width, height});
    m_progressText = node->Add<engine::Text>();
    engine::TextStyle style = m_progressText->GetStyle();
    style.font = engine::FontStyle::Bold;
    style.color = m_fontColor;
    style.size = style.maxSize = float(m_fontSize);
    style.alignment = m_anchor;
    style.outline = 2;
    m_progressText->SetStyle(style);
    m_progressText->SetColor(m_fontColor);
    auto* font = node->Add<LocalizedTextFont>();
    font->fontStyle = GameFontStyle::EnglishFont_ExtraBold;
    font->IsDigitText = true;
}

void TextProgressBar::UpdateContents(float progress, const std::string& text) {
    UpdateContents(progress);
    if (m_progressText) m_progressText->SetText(text);
}

static const engine::RegisterComponent s_progressBar = engine::ComponentFields<ProgressBar>("ProgressBar");
static const engine::RegisterComponent s_textProgressBar =
    engine::ComponentFields<TextProgressBar>("TextProgressBar")
        .Field("align", &TextProgressBar::SetAnchor,
               {{"left", engine::TextAlignment::MiddleLeft},
                {"center", engine::TextAlignment::MiddleCenter},
                {"right", engine::TextAlignment::MiddleRight}})
        .Field("fontColor", &TextProgressBar::SetFontColor)
        .Field("fontSize", &TextProgressBar::SetFontSize);

}  // namespace game
