#pragma once
#include <cstdint>

namespace game {

enum class StageObstacle : int32_t;

// Tells the player what keeps him from a stage, and leads him to what helps: more stamina, or his team.
void ShowWayPast(StageObstacle obstacle);

}  // namespace game
