#pragma once
#include <gtest/gtest.h>

#include "storage/db_controller.h"
#include "storage/rows/gear_rows.h"

namespace game {

// Gear that stands for whatever a player has, where it only matters whether it is kept.
inline DBGearModel Gear(const std::string& uuid, int level = 1) {
    return {.uuid = uuid, .gear_id = 7, .gear_level = level};
}

inline std::vector<std::string> GearsOf(const std::string& userId) {
    const auto gears = DBController::QueryAll<DBGearModel>(userId);
    EXPECT_TRUE(gears) << gears.GetError().message;
    std::vector<std::string> uuids;
    if (gears)
        for (const DBGearModel& gear : *gears) uuids.push_back(gear.uuid);
    return uuids;
}

}  // namespace game
