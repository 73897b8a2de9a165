#pragma once
#include "player/user_context.h"

namespace game {

// Tells the makers what happens in the game.
class AnalyticsController : public UserGroup {
  public:
    using UserGroup::UserGroup;

    void Init();
};

}  // namespace game
