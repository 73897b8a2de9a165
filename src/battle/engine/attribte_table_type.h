#pragma once
#include <cstdint>

namespace game {

// The ids of what heroes and monsters can do. From 101 on they name amounts, from 201 on ratings; a rating
// has the last two digits of the amount that it belongs to.
struct AttribteTableType {
    enum : int32_t {
        MaxHealValue = 101,
        HealEffectValue = 102,
        SpeedValue = 103,
        PhysicAttackValue = 104,
        PhysicDefenseValue = 105,
        MagicAttackValue = 106,
        MagicDefenseValue = 107,
        CritcalDamage = 108,
        CritcalLevelValue = 109,
        CritcalDefenseLevelValue = 111,
        HitLevelValue = 113,
        DodgeLevelValue = 115,
        PreciseRatingLevelValue = 117,
        ParryLevelValue = 119,

        AirElementAttackValue = 151,
        EarthElementAttackValue = 152,
        FireElementAttackValue = 153,
        WaterElementAttackValue = 154,
        HolyAttackValue = 155,
        ConfusionAttackValue = 156,
        AirElementDefenseValue = 161,
        EarthElementDefenseValue = 162,
        FireElementDefenseValue = 163,
        WaterElementDefenseValue = 164,
        HolyDefenseValue = 165,
        ConfusionDefenseValue = 166,

        MaxHealRating = 201,
        HealEffectRating = 202,
        SpeedEffectRating = 203,
        PhysicalAttackRating = 204,
        PhysicDefenseRating = 205,
        MagicAttackRating = 206,
        MagicDefenseRating = 207,
        CritcalLevelRating = 209,
        CritcalRating = 210,
        CritcalDefenseLevelRating = 211,
        CritcalDefenseRating = 212,
        HitLevelRating = 213,
        HitRating = 214,
        DodgeLevelRating = 215,
        DodgeRating = 216,
        PreciseLevelRating = 217,
        PreciseRatting = 218,
        ParryLevelRating = 219,
        ParryRating = 220,

        AirElementAttackRating = 251,
        EarthElementAttackRating = 252,
        FireElementAttackRating = 253,
        WaterElementAttackRating = 254,
        HolyAttackRating = 255,
        ConfusionAttackRating = 256,
        AirElementDefenseRating = 261,
        EarthElementDefenseRating = 262,
        FireElementDefenseRating = 263,
        WaterElementDefenseRating = 264,
        HolyDefenseRating = 265,
        ConfusionDefenseRating = 266,
    };
};

}  // namespace game
