#include "heroes/views/hero_tab_view.h"

#include "heroes/hero_controller.h"
#include "heroes/hero_model.h"

namespace game {

void HeroTabView::UpdateContent(HeroModel& shown) {
    if (m_heroId != shown.id) LeaveHero();
    m_heroId = shown.id;
    ShowHero(shown);
}

HeroModel* HeroTabView::hero() const {
    return AppState::CurrentUserContext() ? player<HeroController>().GetHeroModelByUUID(m_heroId) : nullptr;
}

void HeroTabView::OnDeactivate() {
    BaseView::OnDeactivate();
    LeaveHero();
}

}  // namespace game
