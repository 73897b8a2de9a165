#pragma once
#include <cstdint>

namespace game {

// What a buff does: the values of BuffSecondTypeID.
struct BuffDefines {
    enum : int32_t {
        INCREASE_ATTRIBUTE = 1,
        ATTACK_SHIELD = 2,
        DECREASE_ATTRIBUTE = 3,
        INCREASE_HEAL_PERCIRCLE = 4,
        DECREASE_HEAL_PERCIRCLE_PHY = 5,
        DECREASE_HEAL_PERCIRCLE_MAG = 6,
        MULTIPLE_INCREASE_ATTRIBTE = 7,  // like 1, and stacks
        BEHEADED_KILL = 8,
        TAUNT = 9,
        TAKE_AIM = 10,
        INTERVENE = 11,  // its giver takes the hits on its holder
        ATTACKING_INCRESE_DAMAGE_BY_HEAL_POINT = 12,
        ATTACKING_INCRESE_ATTRIBUTE_BY_HEAL_POINT = 13,
        RECEIVING_AFFACT_DAMAGE_BY_HEAL_POINT = 14,
        RECEIVING_AFFACT_ATTRIBUTE_BY_HEAL_POINT = 15,
        STABLE_CONTROL = 16,  // stunned
        CONFUSION = 17,
        SILENT = 18,
        IMMUNTE_CONTROL = 19,
        DAMAGE_LINK = 20,
        SUCK_BLOOD = 21,
        BOUNCE_HIT = 22,
        COUNTER_ATTACK = 23,
        COMBO_HIT = 24,
        DLEAY_DEAD = 25,
        AVOID_DEAD_DAMAGE = 26,
        DECREASE_HEAL_PERCENT = 27,
        NORMAL_ATTACKING_INCRESE_DAMAGE = 28,  // 28 to 31 change what their holder suffers
        SKILL_ATTACKING_INCRESE_DAMAGE = 29,
        NORMAL_ATTACKING_DECREASE_DAMAGE = 30,
        SKILL_ATTACKING_DECREASE_DAMAGE = 31,
    };
};

}  // namespace game
