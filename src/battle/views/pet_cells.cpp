#include "battle/views/pet_cells.h"

#include "assets/icon_lookups.h"
#include "assets/view_item_type.h"
#include "battle/views/pve_class_cell_view.h"
#include "battle/views/team_member_grid.h"
#include "pets/pet_model.h"
#include "proto/pets_config.pb.h"

namespace game {

std::vector<PVEClassCellViewModel> ListPetQualityTabs(int32_t selectedQuality,
                                                      const std::function<void(int32_t)>& onChosen) {
    constexpr int32_t QUALITIES = 4;
    std::vector<PVEClassCellViewModel> tabs;
    for (int32_t quality = 0; quality <= QUALITIES; ++quality) {
        const bool isSelected = quality == selectedQuality;
        const std::string id = std::to_string(quality);
        tabs.push_back({.classTypeId = quality,
                        .icon = IconLookups::GetPetClassImage(id),
                        .bg = isSelected ? IconLookups::GetPetClassBackFrameImage(id)
                                         : SpriteCache::GetButtonIconSprite(ViewItemType::Class_UnHit_BG),
                        .selected = isSelected,
                        .clickAction = [onChosen, quality] { onChosen(quality); }});
    }
    return tabs;
}

TeamMemberModel MakePetMember(const PetModel& pet) {
    return {.id = pet.uuid,
            .configId = pet.configId,
            .level = pet.PetLevel(),
            .stars = pet.PetStar(),
            .icon = IconLookups::GetPetImageByAvatarName(pet.Config()->petavatarresourcename()),
            .frame = IconLookups::GetPetFrameSprite(pet.Config()->petquality())};
}

bool IsOfQuality(const PetModel& pet, int32_t quality) {
    return pet.IsKnown() && (!quality || pet.Config()->petquality() == quality);
}

}  // namespace game
