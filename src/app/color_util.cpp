#include "app/color_util.h"

#include <array>

#include "app/static_random.h"
#include "engine/base/hex_color.h"

namespace game {

engine::Color ColorUtil::RandomColor() {
    std::array<std::byte, 3> bytes;
    StaticRandom::NextBytes(bytes);
    return {uint8_t(bytes[0]), uint8_t(bytes[1]), uint8_t(bytes[2])};
}

engine::Color ColorUtil::HexColor(std::string_view hex) {
    return engine::ReadHexColor(hex).value_or(engine::Color{});
}

}  // namespace game
