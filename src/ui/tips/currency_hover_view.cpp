#include "ui/tips/currency_hover_view.h"

#include "engine/input/pointer.h"
#include "engine/scene/component_type.h"
#include "engine/scene/engine.h"
#include "engine/scene/node.h"
#include "ui/tips/currency_tool_tips.h"

namespace game {

void CurrencyHoverView::OnPointerDown(engine::PointerEvent& event) {
    const auto hits = engine::Engine::Current().GetPointer().GetHits(event.position);
    if (hits.empty()) return;
    engine::Node* currency = GetToolTipsContentView(hits);
    CurrencyToolTipsPage::Close();
    if (!currency) return;
    engine::PointerEvent press = event;
    engine::PointerInput::SendOnlyTo(*currency, POINTER_DOWN, press);
}

// The finger has let go, also of a currency below that only heard of the press.
void CurrencyHoverView::OnPointerClick(engine::PointerEvent&) { CurrencyToolTipsPage::Close(); }

engine::Node* CurrencyHoverView::GetToolTipsContentView(const std::vector<engine::Node*>& hits) const {
    for (engine::Node* hit : hits)
        if (hit != &GetNode() && hit->GetTag() == CurrencyToolTipsPage::TOOL_TIPS_TAG) return hit;
    return nullptr;
}

static const engine::RegisterComponent s_currencyHoverView =
    engine::ComponentFields<CurrencyHoverView>("CurrencyHoverView");

}  // namespace game
