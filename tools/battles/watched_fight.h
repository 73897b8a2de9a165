#pragma once
#include <functional>
#include <string>

#include "battle/engine/battle_field.h"

namespace battles {

// How a battle looked to somebody who watched it.
struct WatchedFight {
    double seconds = 0;
    double worstDelay = 0;  // seconds from the moment in which something happened until all of it was shown
    std::string fault;      // what was shown wrongly, too late, or not at all
};

// Plays a battle by the clock, as on the screen, but without pictures: every movement takes as long as there.
WatchedFight Watch(game::BattleField& battle, const std::function<bool()>& nextWave = {});

}  // namespace battles
