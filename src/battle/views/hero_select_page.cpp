#include "battle/views/hero_select_page.h"

#include "app/message.h"
#include "battle/team/hero_team_edit.h"
#include "battle/views/pve_class_cell_view.h"
#include "battle/views/team_member_grid.h"
#include "engine/ui/text.h"
#include "heroes/hero_controller.h"
#include "heroes/hero_model.h"
#include "player/user_texts.h"
#include "ui/page_manager.h"
#include "ui/widgets/cell_row.h"

namespace game {

void HeroSelectPage::Show(const char* path, Team team, UiParams parameters, OnSelected onSelected) {
    if (auto* open = dynamic_cast<HeroSelectPage*>(PageManager::GetPage(path))) return open->UpdateHeroes();
    parameters.Set("Formation", std::move(team));
    PageManager::OpenPage(path, parameters);
    if (auto* page = dynamic_cast<HeroSelectPage*>(PageManager::GetPage(path)))
        page->m_onSelected = std::move(onSelected);
}

void HeroSelectPage::Close(const char* path) {
    if (PageManager::GetPage(path)) PageManager::ClosePage(path);
}

void HeroSelectPage::SetParams(const UiParams& uiParams) {
    BaseClosablePage::SetParams(uiParams);
    m_team = uiParams.Get<Team>("Formation");
    ShowClass(m_selectedClassType);
}

void HeroSelectPage::OnActivate() {
    BaseClosablePage::OnActivate();
    Listen<&HeroSelectPage::OnClassTypeChanged>(MessageType::View_SelectedClassTypeChanged);
}

void HeroSelectPage::OnClassTypeChanged(Message& message) { ShowClass(message.Get<int32_t>("SelectedType")); }

void HeroSelectPage::ShowClass(int32_t classType) {
    m_selectedClassType = classType;
    SetText("content/header/Text", UserTexts::GetClassTypeName(classType));
    if (engine::Node* tabs = FindPart("content/left_bar/class_CollectionView"))
        ShowCells<PVEClassCellView>(*tabs, "PVEClassCell",
                                    ListClassTabs(classType, [this](int32_t chosen) { ShowClass(chosen); }));
    UpdateHeroes();
}

void HeroSelectPage::UpdateHeroes() {
    auto* grid = FindPart<TeamMemberGrid>("content/right_panel/hero_CollectionView");
    if (!grid) return;
    player<HeroController>().RefreshSortedHeros();
    std::vector<TeamMemberModel> heroes;
    for (const auto& hero : player<HeroController>().SortedHeros()) {
        if (m_selectedClassType && hero->classTypeId() != m_selectedClassType) continue;
        TeamMemberModel& member = heroes.emplace_back(MakeTeamMember(*hero));
        member.selected = m_team && m_team->Contains(hero->id);
        member.isUsed = IsUsed(*hero);
        member.clickedAction = [this, id = member.id, isUsed = member.isUsed] {
            if (!m_onSelected) return;
            m_onSelected(id, isUsed);
            UpdateHeroes();
        };
    }
    grid->Show(std::move(heroes));
}

}  // namespace game
