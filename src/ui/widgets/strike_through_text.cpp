#include "ui/widgets/strike_through_text.h"

#include "engine/scene/component_type.h"
#include "engine/ui/image.h"
#include "engine/ui/layouts.h"
#include "engine/ui/text.h"
#include "ui/icons/icon_parts.h"

namespace game {

void StrikeThroughText::OnActivate() {
    BaseView::OnActivate();
    if (!m_text) Init();
    UpdateContents();
}

void StrikeThroughText::Init() {
    m_text = AddIconPart(GetNode(), "text", {})->Add<engine::Text>();
    m_text->SetWraps(false);
    m_text->GetNode().Add<LocalizedTextFont>()->IsNoNeedsOverrideBestFit = true;
    auto* fitter = m_text->GetNode().Add<engine::ContentFitter>();
    fitter->SetFitsWidth(true);
    fitter->SetFitsHeight(true);
    m_line = AddIconPart(GetNode(), "line", {})->Add<engine::Image>();
    m_line->SetColor(StrikeLineColor);
    m_line->SetTouchTarget(false);
}

void StrikeThroughText::UpdateContents() {
    if (!m_text || !m_line) return;
    m_text->GetNode().SetSize(GetNode().GetSize());
    m_line->GetNode().SetSize({GetNode().GetWidth(), StrikeLineHeight});
}

std::string StrikeThroughText::text() const { return m_text ? m_text->GetText() : ""; }

void StrikeThroughText::SetText(const std::string& text) {
    if (m_text) m_text->SetText(text);
    UpdateContents();
}

float StrikeThroughText::fontSize() const { return m_text ? m_text->GetFontSize() : 0; }

void StrikeThroughText::SetFontSize(float size) {
    if (m_text) m_text->SetFontSize(size);
    if (m_text) m_text->SetMaxSize(size);
    UpdateContents();
}

static const engine::RegisterComponent s_strikeThroughText =
    engine::ComponentFields<StrikeThroughText>("StrikeThroughText")
        .Field("lineColor", &StrikeThroughText::StrikeLineColor)
        .Field("lineHeight", &StrikeThroughText::StrikeLineHeight);

}  // namespace game
