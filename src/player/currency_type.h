#pragma once
#include <cstdint>

namespace game {

// The ids of everything that the wallet can hold. Tables, prices and rewards name currencies by them.
struct CurrencyType {
    enum : int32_t {
        GEM = 1,
        EXP = 2,  // the player's experience: earned, never spent
        ENERGY = 3,
        COIN = 4,
        STAMINA = 5,
        FitStone = 6,
        WillStonre = 7,
        KnowledgeStone = 8,
        BlessingGem = 11,
        PowerGem = 12,
        GLORY = 15,
        ORDINARY_TECH = 16,
        SENIOR_TECH = 17,
        SkinVoucher = 18,
        STEP = 19,
        RuneFragmment = 20,
        ADVENTURE = 23,
        ACTION_POINT = 24,
        PASS_POINT = 25,
        THICK_FRUIT = 26,
        MAGIC_FRUIT = 27,
        SPIRIT_FRUIT = 28,
        SPEED_FRUIT = 29,
        ENERGY_SERUM = 30,
        ENERGY_ESSENCE = 31,
        MAGIC_BOX = 32,
        BLEND_CRYSTAL = 33,
        HERO_COLLECT_POINT = 34,
        PET_COLLECT_POINT = 35,
        GEAR_COLLECT_POINT = 36,
        GUILD_PERSON_POINT = 40,
        GUILD_POINT = 41,
    };
};

}  // namespace game
