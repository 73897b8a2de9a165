#pragma once
#include "player/user_context.h"

namespace game {

// What the player has learned for good.
class Talents : public UserGroup {
  public:
    using UserGroup::UserGroup;

    // Learns the newest talent of each tier again, in case the tables have changed.
    void HandleTechGroupsConfigChange();
    // Opens the first group of the ordinary tier to a new player.
    void CreateFirstGroup();
};

}  // namespace game
