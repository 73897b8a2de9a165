#pragma once
#include <string>
#include <string_view>

namespace game {

// A new id that nobody else has, such as "0f8fad5b-d9cb-469f-a165-70867728950e". It doesn't come from the
// game's dice, so tests that script these needn't know of it.
std::string NewGuid();

// The same id as the 16 bytes that records hold: the first three groups with their lowest byte first. What is
// no id is 16 zeros, and the other way round an empty text.
std::string GuidToBytes(const std::string& id);
std::string GuidFromBytes(std::string_view bytes);

}  // namespace game
