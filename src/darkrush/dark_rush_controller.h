#pragma once
#include "player/user_context.h"

namespace game {

// The daily event: as many waves as the player can stand.
class DarkRushController : public UserGroup {
  public:
    using UserGroup::UserGroup;

    // Asks the server which stage is open today.
    void UpdateEvent();
};

}  // namespace game
