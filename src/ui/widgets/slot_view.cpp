#include "ui/widgets/slot_view.h"

#include "engine/scene/component_type.h"
#include "engine/ui/image.h"
#include "ui/badges/badge_component_view.h"
#include "ui/buttons/button_com.h"

namespace game {

void SlotView::ShowSlot(SlotState state, bool showBadge) {
    m_state = state;
    struct Part {
        const char* name;
        bool isShown;
    };
    const bool isEmpty = state == SlotState::Empty, isLocked = state == SlotState::Locked,
               isFilled = state == SlotState::Filled;
    for (const auto& [name, isShown] : {Part{"add", isEmpty}, Part{"shadow", isEmpty}, Part{"lock", isLocked},
                                        Part{"background", !isFilled}, Part{"icon", isFilled}})
        ShowPart(name, isShown);
    if (auto* badge = GetNode().Find<BadgeComponentView>("badge")) badge->Show(showBadge);

    // What a press darkens is what lies in front.
    const char* front = isEmpty ? "add" : isLocked ? "lock" : "icon";
    const engine::Node* part = GetNode().Find(front);
    auto* image = part ? part->GetBelow<engine::Image>() : nullptr;
    if (auto* button = GetNode().Get<ButtonCom>(); button && image) button->SetTargetGraphics({image});
}

static const engine::RegisterComponent s_slotView = engine::ComponentFields<SlotView>("SlotView");

}  // namespace game
