#pragma once
#include <functional>
#include <string>

#include "engine/base/result.h"

namespace game {

// Lets the player know when what he does can't be kept, as on a full disk: once, until what failed succeeds
// again.
class SaveTrouble {
  public:
    // Says how to tell him. Each start does it, and he is told anew.
    static void SetTeller(std::function<void()> tell);
    // Hears how a save of this file ended.
    static void Note(const std::string& file, const engine::Result<void>& saved);
};

}  // namespace game
