#pragma once
#include <string>

namespace game {

// A new id that nobody else has, such as "0f8fad5b-d9cb-469f-a165-70867728950e". It doesn't come from the
// game's dice, so tests that script these needn't know of it.
std::string NewGuid();

}  // namespace game
