#pragma once
#include <optional>
#include <string_view>

#include "engine/base/geometry.h"

namespace engine {

// Reads "#rrggbb" or "#rrggbbaa"; nothing when it is no colour.
std::optional<Color> ReadHexColor(std::string_view text);

}  // namespace engine
