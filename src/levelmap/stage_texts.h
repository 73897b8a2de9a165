#pragma once
#include <cstdint>
#include <string>

namespace game {

// What a star of a stage asks for; empty for an unknown quest.
std::string GetStarQuestText(int32_t questId);

}  // namespace game
