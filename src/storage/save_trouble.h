#pragma once
#include <functional>

#include "engine/base/result.h"

namespace game {

// Lets the player know when what he does can't be kept, as on a full disk: once, until a save succeeds again.
class SaveTrouble {
  public:
    // Says how to tell him. Each start does it, and he is told anew.
    static void SetTeller(std::function<void()> tell);
    // Hears how a save ended.
    static void Note(const engine::Result<void>& saved);
};

}  // namespace game
