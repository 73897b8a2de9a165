#pragma once
#include "player/user_context.h"

namespace game {

// Machines that give what their wheels show.
class FruitMachineController : public UserGroup {
  public:
    using UserGroup::UserGroup;

    void Init();
    void InitTimerLogic();
};

}  // namespace game
