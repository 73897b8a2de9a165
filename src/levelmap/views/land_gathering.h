#pragma once
#include <cstdint>

namespace game {

// Opens what a land has gathered, with the ways to get it.
void OpenLandGathering(int32_t stageGroupId);

}  // namespace game
