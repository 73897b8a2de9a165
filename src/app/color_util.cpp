#include "app/color_util.h"

#include <array>
#include <charconv>

#include "app/static_random.h"

namespace game {

engine::Color ColorUtil::RandomColor() {
    std::array<std::byte, 3> bytes;
    StaticRandom::NextBytes(bytes);
    return {uint8_t(bytes[0]), uint8_t(bytes[1]), uint8_t(bytes[2])};
}

engine::Color ColorUtil::HexColor(std::string_view hex) {
    if ((hex.size() != 7 && hex.size() != 9) || hex[0] != '#') return {};
    uint32_t value = 0;
    const char* end = hex.data() + hex.size();
    const auto [rest, error] = std::from_chars(hex.data() + 1, end, value, 16);
    if (error != std::errc() || rest != end) return {};
    if (hex.size() == 7) value = value << 8 | 0xff;
    return {uint8_t(value >> 24), uint8_t(value >> 16), uint8_t(value >> 8), uint8_t(value)};
}

}  // namespace game
