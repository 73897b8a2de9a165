#pragma once
#include "storage/rows/player_rows.h"

namespace game {

// The timers that have a record. The level map's timers go by the id of their stage group.
struct TimerTypes {
    enum : int32_t {
        NONE = -1,
        STORE_GEM_REFRESH = 2,
        STORE_HERO_REFRESH = 3,
        STORE_GEAR_REFRESH = 4,
        STORE_GLORY_REFRESH = 5,
        STAMINA_RECOVERY = 6,
        DAY_CHANGED = 7,  // no record: listeners of the global timer go by it
        STORE_GUILD_REFRESH = 8,
        STORE_SKIN_REFRESH = 9,
        EXPLORE_REFRESH = 10,
        ACTION_POINT_RECOVERY = 11,
    };
};

// How far something that comes back with time has come, whether the game runs or not: of needSeconds,
// activeSeconds had passed at checkTime, in Unix seconds (below 1: never).
struct TimerRecordModel : DBTimerRecordModel {
    explicit TimerRecordModel(const DBTimerRecordModel& row) : DBTimerRecordModel(row) {}

    double remainSeconds() const { return needSeconds - activeSeconds; }
    bool IsFinished() const { return activeSeconds >= needSeconds; }

    const DBTimerRecordModel& ToDBModel() const { return *this; }
};

}  // namespace game
