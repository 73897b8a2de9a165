#pragma once
#include <cstdint>
#include <functional>
#include <string>

#include "battle/engine/battle_field.h"

namespace battles {

// How a battle went.
struct Fight {
    enum class Winner { Nobody, User, Enemy };

    Winner winner = Winner::Nobody;
    int32_t rounds = 0;
    int64_t commands = 0;
    uint64_t checksum = 0;  // of all lines that the commands print
    std::string fault;      // what a watcher would have seen wrongly
};

// Plays a battle to its end or its last round. `show` gets each command as a line of text, and an empty line
// after each package. `nextWave` replaces a second side that has fallen, and is false when there is no other.
Fight Play(game::BattleField& battle, const std::function<void(const std::string&)>& show = {},
           const std::function<bool()>& nextWave = {});

}  // namespace battles
