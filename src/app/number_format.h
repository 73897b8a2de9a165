#pragma once
#include <cstdint>
#include <optional>
#include <string>
#include <string_view>

namespace game {

// Writes numbers as every screen shows them. A real number is first reduced to the digits that it can hold
// exactly (15; 7 for a single-precision one), then halves round away from zero: 2.675 with two decimals reads
// "2.68", where printf says "2.67".
//   "F2" two decimals        "N0" with commas between thousands      "P0" times 100 and a percent sign
//   "D2" at least two digits, for whole numbers                      ""   as short as it can be said
// Nothing for a format that isn't one of these.
std::optional<std::string> FormatNumber(double value, std::string_view format);
std::optional<std::string> FormatNumber(float value, std::string_view format);
std::optional<std::string> FormatNumber(int64_t value, std::string_view format);

}  // namespace game
