#pragma once
#include "player/user_context.h"

namespace game {

// What steps and time become: energy for heroes, stamina for battles.
class Energy : public UserGroup {
  public:
    using UserGroup::UserGroup;

    // Lets stamina come back for the time that has passed.
    void HandleStaminaBusinessLogic(double seconds);
};

}  // namespace game
