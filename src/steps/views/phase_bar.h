#pragma once
#include <vector>

#include "steps/step_chests.h"

namespace engine {
class Node;
}

namespace game {

// Shows a day's chests on a bar, which fills up to the last one that is reached: the children "numberSlider"
// and "boxList" of the area, which lie on each other.
void ShowPhaseBar(engine::Node& area, const std::vector<StepChests::PhaseMark>& marks);

}  // namespace game
