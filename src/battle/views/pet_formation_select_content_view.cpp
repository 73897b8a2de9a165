#include "battle/views/pet_formation_select_content_view.h"

#include <algorithm>
#include <tuple>

#include "app/identifies.h"
#include "app/message_center.h"
#include "battle/views/pet_cells.h"
#include "battle/views/pve_class_cell_view.h"
#include "battle/views/team_member_grid.h"
#include "engine/scene/component_type.h"
#include "engine/ui/text.h"
#include "pets/pet_controller.h"
#include "pets/pet_model.h"
#include "pets/pet_texts.h"
#include "pets/views/pet_detail_alert.h"
#include "player/user_model.h"
#include "proto/pets_config.pb.h"
#include "ui/widgets/cell_row.h"

namespace game {
namespace {

// The best ones first.
auto RankOf(const PetModel& pet) {
    return std::tuple(pet.PetLevel(), pet.PetStar(), pet.Config()->petquality(), pet.configId);
}

}  // namespace

void PetFormationSelectContentView::OnActivate() {
    BaseView::OnActivate();
    Listen<&PetFormationSelectContentView::OnPetClicked>(MessageType::View_Clicked_PetBattle_Success);
}

void PetFormationSelectContentView::UpdateContent(const Formation<std::string>& team) {
    m_team = team;
    ShowQualities();
    ShowPets();
}

void PetFormationSelectContentView::ShowQualities() {
    SetText("header/Text", PetTexts::GetPetQualityNameWithColor(m_selectedQuality));
    engine::Node* row = GetNode().Find("quality");
    if (!row) return;
    const auto choose = [this](int32_t quality) {
        m_selectedQuality = quality;
        ShowQualities();
        ShowPets();
    };
    ShowCells<PVEClassCellView>(*row, "PVEClassCell", ListPetQualityTabs(m_selectedQuality, choose));
}

void PetFormationSelectContentView::ShowPets() {
    auto* grid = GetNode().Find<TeamMemberGrid>("CollectionView");
    if (!grid || !m_team) return;
    std::vector<std::shared_ptr<PetModel>> pets;
    for (const auto& [id, pet] : AppState::CurrentUserContext()->model().PetModels)
        if (IsOfQuality(*pet, m_selectedQuality)) pets.push_back(pet);
    std::ranges::sort(pets, std::greater(), [](const auto& pet) { return RankOf(*pet); });
    std::vector<TeamMemberModel> members;
    for (const auto& pet : pets) {
        TeamMemberModel& member = members.emplace_back(MakePetMember(*pet));
        member.selected = m_team->Contains(pet->uuid);
        member.clickedAction = [this, pet] { PetDetailifFragView::OpenForTeam(pet, *m_team); };
    }
    grid->Show(std::move(members));
}

// Chosen in the box that tells all about a pet.
void PetFormationSelectContentView::OnPetClicked(Message& message) {
    const auto id = message.Get<int32_t>(Identifies::TEAM_PET_FORMATION_SELECT);
    if (const auto pet = player<PetController>().GetPetModelByConfigID(id))
        MessageCenter::SendMessage(
            TypableMessage(MessageType::View_Select_Pet_Success).Add(Identifies::PET_SELECTED_MODEL, pet));
}

static const engine::RegisterComponent s_petFormationSelectContentView =
    engine::ComponentFields<PetFormationSelectContentView>("PetFormationSelectContentView");

}  // namespace game
