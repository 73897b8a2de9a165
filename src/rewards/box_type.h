#pragma once
#include <cstdint>

namespace game {

// How a chest looks.
enum class BoxType : int32_t { Yellow = 1, Blue = 2, Copper = 3, Purple = 4 };

}  // namespace game
