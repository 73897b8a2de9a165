#pragma once
#include <cstdint>
#include <functional>
#include <vector>

namespace game {

struct PetModel;
struct PVEClassCellViewModel;
struct TeamMemberModel;

// Wherever pets are shown in a grid below tabs for their qualities, these say how both look.

// One tab for each quality; the first stands for all of them.
std::vector<PVEClassCellViewModel> ListPetQualityTabs(int32_t selectedQuality,
                                                      const std::function<void(int32_t quality)>& onChosen);
TeamMemberModel MakePetMember(const PetModel& pet);
bool IsOfQuality(const PetModel& pet, int32_t quality);

}  // namespace game
