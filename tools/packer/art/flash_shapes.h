#pragma once
#include <optional>
#include <string_view>
#include <vector>

#include "engine/base/geometry.h"

namespace packer {

class LayerWords;

// The outline of something that flashes for a moment, as corners from -1 to 1 with y downwards: "spikes",
// "slash", "streak", "bolt", "flame", "shard", "star" and "ball". Nothing for any other name. The words say
// how many points it has, how thin it is, and so on; each shape knows its own.
using Outline = std::vector<engine::Vec2>;
std::optional<Outline> MakeFlashShape(std::string_view name, LayerWords& words);

// The same number from 0 to 1 for the same seed and place: drawings never change by chance.
float GetChance(float seed, int place);
engine::Vec2 OnCircle(float angle, float radius);

}  // namespace packer
