#include "tournament/views/social_pet_content_view.h"

#include "battle/team/public_team.h"
#include "battle/views/pet_cells.h"
#include "battle/views/pve_class_cell_view.h"
#include "battle/views/team_member_grid.h"
#include "engine/scene/component_type.h"
#include "engine/ui/text.h"
#include "pets/pet_model.h"
#include "pets/pet_texts.h"
#include "pets/views/pet_detail_alert.h"
#include "ui/widgets/cell_row.h"

namespace game {

void SocialPetContentView::UpdateContent(const PublicTeam& team) {
    m_pets = team.GetPets();
    m_relationPets = team.relationPets;
    ShowQualities();
    ShowPets();
}

void SocialPetContentView::ShowQualities() {
    SetText("header/Text", PetTexts::GetPetQualityNameWithColor(m_selectedQuality));
    const auto choose = [this](int32_t quality) {
        m_selectedQuality = quality;
        ShowQualities();
        ShowPets();
    };
    if (engine::Node* row = GetNode().Find("quality"))
        ShowCells<PVEClassCellView>(*row, "PVEClassCell", ListPetQualityTabs(m_selectedQuality, choose));
}

void SocialPetContentView::ShowPets() {
    std::vector<TeamMemberModel> shown;
    for (const auto& pet : m_pets) {
        if (!IsOfQuality(*pet, m_selectedQuality)) continue;
        TeamMemberModel& member = shown.emplace_back(MakePetMember(*pet));
        member.clickedAction = [this, pet] { PetDetailifFragView::OpenFighting(pet, m_relationPets); };
    }
    if (auto* grid = GetNode().Find<TeamMemberGrid>("CollectionView")) grid->Show(std::move(shown));
}

static const engine::RegisterComponent s_socialPetContentView =
    engine::ComponentFields<SocialPetContentView>("SocialPetContentView");

}  // namespace game
