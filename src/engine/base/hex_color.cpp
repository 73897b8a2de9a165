/*
 * Reads the hex digits as one number of 32 bits and cuts it into four channels.
 */
#include "engine/base/hex_color.h"

#include <charconv>

namespace engine {

std::optional<Color> ReadHexColor(std::string_view text) {
    if (!text.starts_with('#') || (text.size() != 7 && text.size() != 9)) return {};
    uint32_t digits = 0;
    const char* end = text.data() + text.size();
    const auto [stop, error] = std::from_chars(text.data() + 1, end, digits, 16);
    // Reading stops at the first character that is no hex digit: "#12345g" stops before its end
    // and is refused.
    if (error != std::errc() || stop != end) return {};
    // Six digits get full alpha: "#ff8000" becomes ff8000ff.
    if (text.size() == 7) digits = digits << 8 | 0xff;
    return Color{uint8_t(digits >> 24), uint8_t(digits >> 16), uint8_t(digits >> 8), uint8_t(digits)};
}

}  // namespace engine
