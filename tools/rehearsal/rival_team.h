#pragma once
#include <vector>

namespace game {
struct PublicTeam;
}

namespace rehearsal {

// Makes a team as a player of this level has it: heroes with their stars, classes, skills, gear and runes,
// and pets beside them. The rules and tables of the game decide, and the device's dice. The heroes stand in
// their order, as far as the places are open to him.
game::PublicTeam MakeTeam(const std::vector<int>& heroIds, int playerLevel);

}  // namespace rehearsal
