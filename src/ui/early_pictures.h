#pragma once
#include <string>
#include <vector>

#include "engine/draw/sprite.h"

namespace engine {
class Node;
}

namespace game {

// Decodes the whole sheets of these sprites beside the game. Whoever draws from one before that is done does
// his share: he decodes what nobody has begun, and waits for what somebody has.
void DecodeBeside(const std::vector<engine::SpriteRef>& sprites);
// The same for all that a page shows at first.
void DecodePicturesBeside(const engine::Node& page);
// The same for figures that will be seen soon, by their skeletons' names, such as "hero_rogue".
void DecodeFiguresBeside(const std::vector<std::string>& skeletons);

}  // namespace game
