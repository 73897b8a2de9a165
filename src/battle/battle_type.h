#pragma once
#include <cstdint>

namespace game {

enum class BattleType : int32_t {
    PVE = 0,   // a stage
    PVP = 1,   // the tournament
    Swap = 2,  // a stage that is swept without a fight
    DarkRush = 3,
    DarkRush_Swap = 4,  // the dark rush, without a fight
    Splash = 5,         // the battle that opens the game
    Test = 6,
};

}  // namespace game
