#pragma once
#include <optional>
#include <string>

namespace game {

// Bytes as a text of letters and digits, for columns and messages that hold only text.
std::string ToBase64(const std::string& bytes);
// Nothing when the text is no Base64.
std::optional<std::string> FromBase64(const std::string& text);

}  // namespace game
