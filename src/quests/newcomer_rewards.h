#pragma once
#include "player/user_context.h"

namespace game {

// A gift for each of the player's first days.
class NewcomerRewards : public UserGroup {
  public:
    using UserGroup::UserGroup;

    // Shows the gifts if one waits.
    void OnNewbeeRewardTrigger();
};

}  // namespace game
