#pragma once
#include <cstdint>
#include <span>

namespace game::Util {

// How heavy these passive skills weigh together in a draw. Ids of 0 are empty places.
int32_t GetTotalPowerOfSkills(std::span<const int32_t> skillIDs);

}  // namespace game::Util
