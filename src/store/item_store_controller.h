#pragma once
#include <cstdint>

#include "player/user_context.h"

namespace game {

// The shops and their offers.
class ItemStoreController : public UserGroup {
  public:
    using UserGroup::UserGroup;

    // How many seconds a shop keeps its offers.
    static double RefreshTime(int32_t timerType);
    // The shop's time has run out that often.
    void HandleStoreRefreshBusinessLogic(int32_t timerType, int32_t finishedTimes);
};

}  // namespace game
