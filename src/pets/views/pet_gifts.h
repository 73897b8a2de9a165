#pragma once

namespace engine {
class Node;
}

namespace game {

struct PetModel;

// Shows a row of all that a pet gains with its levels. What it has reached is bright; holding one tells about
// it.
void ShowPetGifts(engine::Node& row, const PetModel& pet);

}  // namespace game
