#pragma once
#include "engine/base/device.h"
#include "server/world.h"

// A server that lives by a phone's clock: when a tour lets the phone sleep for two days, two days have passed
// there as well.
inline server::World LiveByClockOf(const engine::Device& phone) {
    constexpr int64_t TICKS_A_SECOND = 10'000'000, YEAR_1970 = 621'355'968'000'000'000;
    server::World world = server::World::Real();
    world.now = [&phone] {
        return server::Time(std::chrono::seconds((phone.UtcTicks() - YEAR_1970) / TICKS_A_SECOND));
    };
    return world;
}
