#pragma once
#include "player/user_context.h"

namespace game {

// Codes by which friends bring each other into the game.
class InviteCodeController : public UserGroup {
  public:
    using UserGroup::UserGroup;

    void Init();
};

}  // namespace game
