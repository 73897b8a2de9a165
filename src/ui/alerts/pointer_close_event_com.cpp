#include "ui/alerts/pointer_close_event_com.h"

#include "engine/scene/component_type.h"
#include "ui/own_page.h"
#include "ui/ui_player.h"

namespace game {

void PointerCloseEventCom::OnPointerClick(engine::PointerEvent&) {
    const UiPlayer* player = UiPlayer::Current();
    if (disableClose || !player || !player->IsMainTutorialFinished()) return;
    if (const auto close = closeEvent)
        close();
    else
        CloseOwnPage(GetNode());
}

static const engine::RegisterComponent s_pointerClose =
    engine::ComponentFields<PointerCloseEventCom>("PointerCloseEventCom");

}  // namespace game
