#pragma once
#include <cstdint>
#include <string>

namespace game {

// What a reward is called, in the colour of its quality where its kind has one; its type is a
// RewardTypeIdentifies.
std::string GetItemName(int32_t type, int32_t id);

}  // namespace game
