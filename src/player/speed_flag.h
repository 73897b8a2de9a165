#pragma once
#include <cstdint>

namespace game {

// How fast battles are shown.
enum class SpeedFlag : int32_t { Origin = 0, Double = 1 };

}  // namespace game
