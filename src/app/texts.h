#pragma once
#include <string>
#include <string_view>

#include "app/string_custom_format.h"

namespace game {

// The game's text with this key, in the player's language. A key without a text is shown as it is.
std::string GetText(std::string_view key);

// The same with its placeholders filled, as StringCustomFormat does it.
template <class... Values>
requires(sizeof...(Values) > 0) std::string GetText(std::string_view key, const Values&... values) {
    return StringCustomFormat::CustomFormat(GetText(key), values...);
}

}  // namespace game
