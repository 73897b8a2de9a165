#pragma once
#include "player/user_context.h"

namespace game {

// Draws from the gachas.
class LotteryController : public UserGroup {
  public:
    using UserGroup::UserGroup;

    void Init();
};

}  // namespace game
