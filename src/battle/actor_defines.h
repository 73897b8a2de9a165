#pragma once
#include <array>
#include <cstdint>

#include "player/speed_flag.h"

namespace game {

// What whoever shows a battle and whoever computes it agree on.
struct ActorDefines {
    enum class TimeType : int32_t {
        MOVE_BACK = 0,
        MOVE_TARGET = 1,
        PVE_ROUND = 2,
        PVP_ROUND = 3,
        ANIMATION_SCALE = 4,      // how much faster figures move
        RELEASE_SKILL_SCALE = 5,  // the same for the pulse of a skill that is ready
    };

    // --- drawing order on the field
    static constexpr int32_t moveSortOrder = 40;  // added while an actor steps up to somebody
    static constexpr int32_t effectSortOrder = 50;
    // By place, which counts from 1.
    static constexpr std::array userSortOrderMap = {0, 14, 18, 22, 12, 16, 20};
    static constexpr std::array enemySortOrderMap = {0, 15, 19, 23, 13, 17, 21};

    // --- items of messages and page parameters
    static constexpr const char* ACTOR_ID = "ActorID";
    static constexpr const char* ROUND_INDEX = "ROUND_INDEX";
    static constexpr const char* COMMAND_ID = "COMMAND_ID";
    static constexpr const char* BUFF_VIEW = "BUFF_VIEW";
    static constexpr const char* BIND_PARENT = "BIND_PARENT";
    static constexpr const char* USER_ROUND_INFO = "USER_ROUND_INFO";
    static constexpr const char* ENEMY_ROUND_INFO = "ENEMY_ROUND_INFO";
    static constexpr const char *SELF = "Self", *ENEMY = "Enemy";  // the players of a tournament battle
    static constexpr const char* STAGE_RESOURCE_MAP = "STAGE_RESOURCE_MAP";
    static constexpr const char* ACTOR_GROUP = "ACTOR_GROUP";
    static constexpr const char* ACTOR_GROUP_2 = "ACTOR_GROUP_2";
};

// The pace of a battle: neither side waits for the other, so both take their times from here.
struct ActorTimeConfig {
    // Seconds, or a factor for the two scales.
    static float GetTimeAttribute(ActorDefines::TimeType timeType, SpeedFlag speedType);
};

}  // namespace game
