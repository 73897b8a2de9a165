#pragma once
#include <cstdint>

namespace game {

// Where a damage comes from. The first four are hits of a normal attack: only they can behead, and only they
// are answered by a counter hit or thrown back.
enum DamageType : int32_t {
    DAMAGE_TYPE_NORMAL = 1,
    DAMAGE_TYPE_DODGE = 2,
    DAMAGE_TYPE_CRITIAL = 3,
    DAMAGE_TYPE_PARRY = 4,
    DAMAGE_TYPE_SKILL = 5,
    DAMAGE_TYPE_BUFF = 6,
    DAMAGE_TYPE_LINK = 7,
    DAMAGE_TYPE_BOUNCE_HIT = 8,
    DAMAGE_TYPE_COUNTER_HIT = 9,
};

inline bool IsNormalHit(DamageType type) { return type <= DAMAGE_TYPE_PARRY; }

}  // namespace game
