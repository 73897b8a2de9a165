#pragma once
#include "player/user_context.h"

namespace game {

// Healthy habits of the day, and what the player gets for them.
class DailyHealthController : public UserGroup {
  public:
    using UserGroup::UserGroup;

    void Init();
    void InitTimerLogic();
};

}  // namespace game
