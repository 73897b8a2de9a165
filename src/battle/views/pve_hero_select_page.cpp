#include "battle/battle_type.h"
#include "battle/page_paths.h"
#include "battle/views/hero_select_page.h"
#include "engine/scene/component_type.h"
#include "heroes/hero_model.h"
#include "player/user_context.h"
#include "player/user_model.h"

namespace game {

// Those for a stage team or for the tournament. Who is in the other stage team can't come.
class PVEHeroSelectPage : public HeroSelectPage {
  public:
    std::string GetPagePath() const override { return PagePaths::PVEHeroSelect; }

    // "SelectGroup" tells which of the two stage teams it is.
    void SetParams(const UiParams& uiParams) override {
        m_battleType = uiParams.Get<BattleType>("BattleType");
        m_selectGroup = uiParams.Get<int32_t>("SelectGroup");
        HeroSelectPage::SetParams(uiParams);
    }

  private:
    bool IsUsed(const HeroModel& hero) const override {
        const UserModel& user = AppState::CurrentUserContext()->model();
        const auto& otherTeam = m_selectGroup == 0 ? user.heroFormation2 : user.heroFormation;
        return m_battleType == BattleType::PVE && otherTeam && otherTeam->Contains(hero.id);
    }

    BattleType m_battleType = BattleType::PVE;
    int m_selectGroup = 0;
};

static const engine::RegisterComponent s_pVEHeroSelectPage =
    engine::ComponentFields<PVEHeroSelectPage>("PVEHeroSelectPage");

}  // namespace game
