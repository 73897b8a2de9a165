#include "battle/actor_defines.h"

#include <fmt/format.h>

#include "engine/base/log.h"

namespace game {

float ActorTimeConfig::GetTimeAttribute(ActorDefines::TimeType timeType, SpeedFlag speedType) {
    // By TimeType.
    static constexpr std::array ORIGIN = {0.135f, 0.18f, 1.26f, 1.26f, 1.54f, 1.32f};
    static constexpr std::array DOUBLE = {0.09f, 0.09f, 0.81f, 0.81f, 2.64f, 1.65f};
    const auto place = size_t(timeType);
    if (place < ORIGIN.size()) return speedType == SpeedFlag::Double ? DOUBLE[place] : ORIGIN[place];
    engine::LogError(fmt::format("No battle time has the number {}", place));
    return 1;
}

}  // namespace game
