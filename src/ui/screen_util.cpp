#include "ui/screen_util.h"

#include <algorithm>
#include <array>
#include <cmath>

#include "engine/ui/screen.h"

namespace game {

float ScreenUtil::Aspect() {
    const engine::Vec2 size = engine::Screen::GetSize();
    return size.y / size.x;
}

ScreenUtil::SupportedScreenAspect ScreenUtil::AspectMostSuitableThatSupported() {
    constexpr std::array ASPECTS{16.0f / 9, 3.0f / 2, 4.0f / 3};  // in the order of the enumeration
    const float aspect = Aspect();
    const auto nearest = std::min_element(ASPECTS.begin(), ASPECTS.end(), [&](float a, float b) {
        return std::abs(aspect - a) < std::abs(aspect - b);
    });
    return SupportedScreenAspect(nearest - ASPECTS.begin());
}

}  // namespace game
