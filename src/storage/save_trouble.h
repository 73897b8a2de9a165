#pragma once
#include <functional>
#include <string>

#include "engine/base/result.h"

namespace game {

// Lets the player know when what he does can't be kept, as on a full disk: once, until what failed succeeds
// again.
class SaveTrouble {
  public:
    // Says how to tell him what went wrong with which file. Each start does it, and he is told anew.
    using Teller = std::function<void(const std::string& file, const engine::Error& trouble)>;
    static void SetTeller(Teller tell);
    // Hears how a save ended. A player's file has his id, the app's an empty name.
    static void Note(const std::string& file, const engine::Result<void>& saved);

    // What the player reads when his progress can't be opened, or can't be saved: what he can do about it.
    static std::string GetOpeningText(const engine::Error& error);
    static std::string GetSavingText(const engine::Error& error);
};

}  // namespace game
