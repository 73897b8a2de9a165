#include "ui/widgets/icon_text_size_fitter_view.h"

#include "app/localized_text.h"
#include "engine/ui/image.h"
#include "engine/ui/text.h"
#include "ui/widgets/text_util.h"

namespace game {
namespace {

using engine::Axis;
using engine::Node;

constexpr float BEHIND_TEXT = 5;

Node* AddPart(Node& parent, const char* name) {
    Node* part = parent.CreateChild(name);
    part->SetPivot({0, 0.5f});
    part->SetAnchors({0, 0.5f}, {0, 0.5f});
    return part;
}

}  // namespace

void IconTextSizeFitterView::Init(float height, float iconTextSpace) {
    m_model.iconTextSpace = iconTextSpace;
    GetNode().GiveRect();
    GetNode().SetSize(Axis::Vertical, height);
    Node* icon = AddPart(GetNode(), "icon");
    icon->SetSize({height, height});
    icon->SetAnchoredPosition({0, 0});
    m_icon = icon->Add<engine::Image>();
    Node* text = AddPart(GetNode(), "text");
    text->SetSize(Axis::Vertical, height);
    text->SetAnchoredPosition({height + iconTextSpace, 0});
    m_text = text->Add<engine::Text>();
    m_text->SetAlignment(engine::TextAlignment::MiddleLeft);
    auto* font = text->Add<LocalizedTextFont>();
    font->IsDigitText = true;
    font->IsNoNeedsOverrideBestFit = true;
}

void IconTextSizeFitterView::SetModel(IconTextSizeFitterViewModel model) {
    m_model = std::move(model);
    if (!IsInited()) Init(GetNode().GetHeight(), m_model.iconTextSpace);
    UpdateContents(m_model.iconSprite, m_model.textString, m_model.fontSize);
}

void IconTextSizeFitterView::SetTextColor(engine::Color color) {
    if (m_text) m_text->SetColor(color);
}

float IconTextSizeFitterView::GetIconWidth(const engine::SpriteRef& icon) const {
    return icon->height > 0 ? float(icon->width) / float(icon->height) * m_icon->GetNode().GetHeight() : 0;
}

void IconTextSizeFitterView::UpdateContents(const engine::SpriteRef& icon,
                                            const std::optional<std::string>& text, int fontSize) {
    if (!icon || !text || !IsInited()) return;
    m_icon->SetSprite(icon);
    m_text->SetText(*text);
    m_text->SetFontSize(float(fontSize));
    m_text->SetMaxSize(float(fontSize));
    const float iconWidth = GetIconWidth(icon);
    const float textWidth =
        TextUtil::GetPreferredWidth(*text, m_text->GetStyle().font, float(fontSize)) + BEHIND_TEXT;
    GetNode().SetSize(Axis::Horizontal, textWidth + iconWidth + m_model.iconTextSpace);
    m_icon->GetNode().SetSize(Axis::Horizontal, iconWidth);
    m_text->GetNode().SetSize(Axis::Horizontal, textWidth);
    m_text->GetNode().SetAnchoredPosition({iconWidth + m_model.iconTextSpace, 0});
}

float IconTextSizeFitterView::GetPreferedWidth() const {
    if (!IsInited() || !m_model.iconSprite || !m_model.textString) return GetNode().GetWidth();
    return TextUtil::GetPreferredWidth(*m_model.textString, m_text->GetStyle().font,
                                       float(m_model.fontSize)) +
           GetIconWidth(m_model.iconSprite) + m_model.iconTextSpace;
}

// ----------------------------------------------------------------------------------------------------- list

void IconTextListSizeFitterView::Init(Models viewModels, float height, float space, float iconTextSpace) {
    m_space = space;
    m_viewModels = std::move(viewModels);
    GetNode().GiveRect();
    GetNode().SetSize(Axis::Vertical, height);
    for (size_t i = 0; i < m_viewModels->size(); ++i) {
        auto* view = AddPart(GetNode(), std::to_string(i + 1).c_str())->Add<IconTextSizeFitterView>();
        view->Init(height, iconTextSpace);
        m_views.emplace_back(view);
    }
    LayOut();
}

void IconTextListSizeFitterView::UpdateContents(const Models& viewModels) {
    if (IsInited() && viewModels == m_viewModels && viewModels->size() == m_views.size()) LayOut();
}

void IconTextListSizeFitterView::LayOut() {
    float x = 0;
    for (size_t i = 0; i < m_views.size(); ++i) {
        IconTextSizeFitterView& view = *m_views[i];
        const IconTextSizeFitterViewModel& model = (*m_viewModels)[i];
        view.UpdateContents(model.iconSprite, model.textString, model.fontSize);
        view.GetNode().SetAnchoredPosition({x, 0});
        x += view.GetPreferedWidth() + m_space;
    }
    GetNode().SetSize(Axis::Horizontal, GetPreferedWidth());
}

float IconTextListSizeFitterView::GetPreferedWidth() const {
    if (!IsInited()) return GetNode().GetWidth();
    float width = m_space * float(m_views.size() - 1);
    for (const auto& view : m_views) width += view->GetPreferedWidth();
    return width;
}

}  // namespace game
