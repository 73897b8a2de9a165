#pragma once
#include <cstdint>

namespace game {

// What a hero wears, part by part.
enum class HeroClothesPartsOrder : int32_t {
    ARMOR = 0,
    HELMET = 1,
    WEAPON = 2,
    FACE = 3,
    OFF_HAND = 4,
    Body = 5
};

}  // namespace game
