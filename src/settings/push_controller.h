#pragma once
#include "player/user_context.h"

namespace game {

// Reminders that the phone shows while the game is closed.
class PushController : public UserGroup {
  public:
    using UserGroup::UserGroup;

    void Init();
};

}  // namespace game
