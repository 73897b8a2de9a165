#include "battle/views/pve_hero_select_page.h"

#include "app/message_center.h"
#include "assets/icon_lookups.h"
#include "battle/page_paths.h"
#include "battle/team/hero_team_edit.h"
#include "battle/views/pve_class_cell_view.h"
#include "battle/views/team_member_grid.h"
#include "engine/scene/component_type.h"
#include "engine/ui/text.h"
#include "heroes/hero_controller.h"
#include "heroes/hero_model.h"
#include "player/user_model.h"
#include "player/user_texts.h"
#include "ui/widgets/cell_row.h"

namespace game {

std::string PVEHeroSelectPage::GetPagePath() const { return PagePaths::PVEHeroSelect; }

void PVEHeroSelectPage::SetParams(const UiParams& uiParams) {
    BasePage::SetParams(uiParams);
    m_team = uiParams.Get<Team>("Formation");
    m_battleType = uiParams.Get<BattleType>("BattleType");
    m_selectGroup = uiParams.Get<int32_t>("SelectGroup");
    ShowClass(m_selectedClassType);
}

void PVEHeroSelectPage::OnActivate() {
    BasePage::OnActivate();
    MessageCenter::AddListener(MessageType::View_SelectedClassTypeChanged,
                               MessageEvent::To<&PVEHeroSelectPage::OnClassTypeChanged>(this));
}

void PVEHeroSelectPage::OnDeactivate() {
    BasePage::OnDeactivate();
    MessageCenter::RemoveListener(this);
}

void PVEHeroSelectPage::OnClassTypeChanged(Message& message) {
    ShowClass(message.Get<int32_t>("SelectedType"));
}

void PVEHeroSelectPage::ShowClass(int32_t classType) {
    m_selectedClassType = classType;
    if (auto* header = FindPart<engine::Text>("content/header/Text"))
        header->SetText(UserTexts::GetClassTypeName(classType));
    if (engine::Node* tabs = FindPart("content/left_bar/class_CollectionView"))
        ShowCells<PVEClassCellView>(*tabs, "PVEClassCell",
                                    ListClassTabs(classType, [this](int32_t chosen) { ShowClass(chosen); }));
    UpdateHeroes();
}

void PVEHeroSelectPage::UpdateHeroes() {
    auto* grid = FindPart<TeamMemberGrid>("content/right_panel/hero_CollectionView");
    if (!grid) return;
    const UserModel& user = AppState::CurrentUserContext()->model();
    const auto& otherTeam = m_selectGroup == 0 ? user.heroFormation2 : user.heroFormation;
    player<HeroController>().RefreshSortedHeros();
    std::vector<TeamMemberModel> heroes;
    for (const auto& hero : player<HeroController>().SortedHeros()) {
        if (m_selectedClassType && hero->classTypeId() != m_selectedClassType) continue;
        const std::string id = hero->id;
        const bool isUsed = m_battleType == BattleType::PVE && otherTeam && otherTeam->Contains(id);
        heroes.push_back({.id = id,
                          .configId = hero->configId,
                          .level = hero->level,
                          .stars = hero->stars(),
                          .icon = IconLookups::GetHeroAvata(hero->photograph()),
                          .frame = SpriteCache::GetButtonIconSprite(ViewItemType::Frame_IconEquip),
                          .selected = m_team && m_team->Contains(id),
                          .isUsed = isUsed,
                          .clickedAction = [this, id, isUsed] {
                              if (!onSelected) return;
                              onSelected(id, isUsed);
                              UpdateHeroes();
                          }});
    }
    grid->Show(std::move(heroes));
}

static const engine::RegisterComponent s_page =
    engine::ComponentFields<PVEHeroSelectPage>("PVEHeroSelectPage");

}  // namespace game
