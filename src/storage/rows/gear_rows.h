#pragma once
#include "storage/row.h"

// Gear.
namespace game {

// A piece of gear.
struct DBGearModel {
    std::string uuid;
    int32_t gear_id = 0;
    int32_t gear_level = 0;
    int32_t gear_star_level = 0;
    std::string gear_random_attribute_ids;  // Base64 of their save
    bool lock_status = false;

    ROW(DBGearModel, uuid, gear_id, gear_level, gear_star_level, gear_random_attribute_ids, lock_status)
};

// The latest piece of one kind of gear, as the server is to know it.
struct DBGearStatsModel {
    std::string uuid;
    int32_t gear_id = 0;
    std::string gear_random_attribute_ids;  // Base64 of their save

    ROW(DBGearStatsModel, uuid, gear_id, gear_random_attribute_ids)
};

}  // namespace game
