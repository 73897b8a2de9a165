#pragma once
#include "player/user_context.h"

namespace game {

// Chests that the player's watch has earned.
class WatchRewards : public UserGroup {
  public:
    using UserGroup::UserGroup;

    // Grants what the watch has told while nobody could take it.
    void ClaimQueuedRewards();
};

}  // namespace game
