#pragma once
#include <optional>
#include <string_view>
#include <vector>

namespace engine {

// The number that a text holds, in plain decimal form; nothing when it holds anything else beside it, or
// no finite number. For int, float and double.
template <class Number>
std::optional<Number> ReadNumber(std::string_view text);

// What stands between the separators: always one piece more than there are separators.
std::vector<std::string_view> Split(std::string_view text, char separator);

// The text without the blanks and line ends around it.
std::string_view Trim(std::string_view text);

}  // namespace engine
