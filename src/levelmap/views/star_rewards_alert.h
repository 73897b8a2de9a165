#pragma once
#include <cstdint>

namespace game {

// Opens the gifts for the stars of a difficulty.
void OpenStarRewards(int32_t difficulty);

}  // namespace game
