#include "ui/tips/held_tip.h"

#include "engine/input/pointer.h"
#include "ui/buttons/button_com.h"
#include "ui/tips/tool_tips_page.h"

namespace game {

void ShowTipWhileHeld(ButtonCom& button, std::function<void(const engine::PointerEvent&)> show) {
    button.onPointDown().RemoveAll();
    button.onPointUp().RemoveAll();
    button.onPointDown().Add([show = std::move(show)](engine::PointerEvent& event) { show(event); });
    button.onPointUp().Add([](engine::PointerEvent&) { ToolTipsPage::Close(); });
}

void ShowTipWhileHeld(ButtonCom& button, std::string titleKey, std::string descriptionKey) {
    ShowTipWhileHeld(button, [title = std::move(titleKey),
                              description = std::move(descriptionKey)](const engine::PointerEvent& event) {
        ToolTipsPage::ShowTips(title, description, event.position, true);
    });
}

}  // namespace game
