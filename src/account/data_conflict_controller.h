#pragma once
#include "player/user_context.h"

namespace game {

// Lets the player choose when his phone and the server have different saves.
class DataConflictController : public UserGroup {
  public:
    using UserGroup::UserGroup;

    void Init();
};

}  // namespace game
