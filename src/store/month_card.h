#pragma once
#include <cstdint>

#include "player/user_context.h"

namespace game {

// A subscription. Nothing sells it yet, so nobody has one, and nothing is stored.
class MonthCard : public UserGroup {
  public:
    using UserGroup::UserGroup;
    enum class Level : int32_t { None = 0, Normal = 1, High = 2 };

    Level level = Level::None;
    // He gets the rewards of videos without watching any.
    bool IsSuperMonthCardUser() const { return level == Level::High; }
};

}  // namespace game
