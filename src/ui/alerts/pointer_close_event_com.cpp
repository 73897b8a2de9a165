#include "ui/alerts/pointer_close_event_com.h"

#include "engine/scene/component_type.h"
#include "engine/scene/engine.h"
#include "ui/own_page.h"
#include "ui/ui_player.h"

namespace game {
namespace {

constexpr double DOUBLE_TAP_SECONDS = 0.3;

}  // namespace

void PointerCloseEventCom::OnActivate() {
    BaseView::OnActivate();
    m_shownAt = engine::Engine::Current().GetTime();
}

// Whoever taps twice to open something wants to see it: the second tap must not close it.
void PointerCloseEventCom::OnPointerClick(engine::PointerEvent&) {
    if (engine::Engine::Current().GetTime() - m_shownAt < DOUBLE_TAP_SECONDS) return;
    const UiPlayer* player = UiPlayer::Current();
    if (disableClose || !player || !player->IsMainTutorialFinished()) return;
    if (const auto close = closeEvent)
        close();
    else
        CloseOwnPage(GetNode());
}

static const engine::RegisterComponent s_pointerCloseEventCom =
    engine::ComponentFields<PointerCloseEventCom>("PointerCloseEventCom");

}  // namespace game
