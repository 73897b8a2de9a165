#pragma once
#include <string>

namespace Torvane::Game {
class PBBlackBuffConfig;
}

namespace game {

// What the player reads of the dark rush.
class DarkRushTexts {
  public:
    // What today's dark buff does: a line for each thing that it gives the heroes of its classes, then those
    // for the monsters.
    static std::string GetBlackBuffDesc(const Torvane::Game::PBBlackBuffConfig& buff);
};

}  // namespace game
