#include "battle/views/pet_formation_select_content_view.h"

#include <algorithm>
#include <tuple>

#include "app/identifies.h"
#include "app/message_center.h"
#include "assets/icon_lookups.h"
#include "battle/views/pve_class_cell_view.h"
#include "battle/views/team_member_grid.h"
#include "engine/scene/component_type.h"
#include "engine/ui/text.h"
#include "pets/pet_controller.h"
#include "pets/pet_model.h"
#include "pets/pet_texts.h"
#include "player/user_model.h"
#include "proto/pets_config.pb.h"
#include "ui/widgets/cell_row.h"

namespace game {
namespace {

constexpr int32_t QUALITIES = 4;

// The best ones first.
auto RankOf(const PetModel& pet) {
    return std::tuple(pet.PetLevel(), pet.PetStar(), pet.Config()->petquality(), pet.configId);
}

}  // namespace

void PetFormationSelectContentView::OnActivate() {
    BaseView::OnActivate();
    MessageCenter::AddListener(MessageType::View_Clicked_PetBattle_Success,
                               MessageEvent::To<&PetFormationSelectContentView::OnPetClicked>(this));
}

void PetFormationSelectContentView::OnDeactivate() {
    BaseView::OnDeactivate();
    MessageCenter::RemoveListener(this);
}

void PetFormationSelectContentView::UpdateContent(const Formation<std::string>& team) {
    m_team = team;
    ShowQualities();
    ShowPets();
}

void PetFormationSelectContentView::ShowQualities() {
    if (auto* header = GetNode().Find<engine::Text>("header/Text"))
        header->SetText(PetTexts::GetPetQualityNameWithColor(m_selectedQuality));
    engine::Node* row = GetNode().Find("quality");
    if (!row) return;
    std::vector<PVEClassCellViewModel> tabs;
    for (int32_t quality = 0; quality <= QUALITIES; ++quality) {
        const bool isSelected = quality == m_selectedQuality;
        const std::string id = std::to_string(quality);
        tabs.push_back({.classTypeId = quality,
                        .icon = IconLookups::GetPetClassImage(id),
                        .bg = isSelected ? IconLookups::GetPetClassBackFrameImage(id)
                                         : SpriteCache::GetButtonIconSprite(ViewItemType::Class_UnHit_BG),
                        .selected = isSelected,
                        .clickAction = [this, quality] {
                            m_selectedQuality = quality;
                            ShowQualities();
                            ShowPets();
                        }});
    }
    ShowCells<PVEClassCellView>(*row, "PVEClassCell", tabs);
}

void PetFormationSelectContentView::ShowPets() {
    auto* grid = GetNode().Find<TeamMemberGrid>("CollectionView");
    if (!grid || !m_team) return;
    std::vector<std::shared_ptr<PetModel>> pets;
    for (const auto& [id, pet] : AppState::CurrentUserContext()->model().PetModels)
        if (pet->IsKnown() && (!m_selectedQuality || pet->Config()->petquality() == m_selectedQuality))
            pets.push_back(pet);
    std::ranges::sort(pets, std::greater(), [](const auto& pet) { return RankOf(*pet); });
    std::vector<TeamMemberModel> members;
    for (const auto& pet : pets)
        members.push_back(
            {.id = pet->uuid,
             .configId = pet->configId,
             .level = pet->PetLevel(),
             .stars = pet->PetStar(),
             .icon = IconLookups::GetPetImageByAvatarName(pet->Config()->petavatarresourcename()),
             .frame = IconLookups::GetPetFrameSprite(pet->Config()->petquality()),
             .selected = m_team->Contains(pet->uuid),
             .clickedAction = [pet] { Select(pet); }});
    grid->Show(std::move(members));
}

void PetFormationSelectContentView::Select(const std::shared_ptr<PetModel>& pet) {
    MessageCenter::SendMessage(
        TypableMessage(MessageType::View_Select_Pet_Success).Add(Identifies::PET_SELECTED_MODEL, pet));
}

// Chosen on the page that tells all about a pet.
void PetFormationSelectContentView::OnPetClicked(Message& message) {
    const auto id = message.Get<int32_t>(Identifies::TEAM_PET_FORMATION_SELECT);
    if (const auto pet = player<PetController>().GetPetModelByConfigID(id)) Select(pet);
}

static const engine::RegisterComponent s_view =
    engine::ComponentFields<PetFormationSelectContentView>("PetFormationSelectContentView");

}  // namespace game
