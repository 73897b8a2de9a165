#pragma once
#include <cstdint>
#include <string>

namespace game {

// Opens the chest of a step phase, when the server has agreed. Taps while it is being asked do nothing.
void OpenStepChest(int32_t phase, const std::string& day, bool isHistory);

}  // namespace game
