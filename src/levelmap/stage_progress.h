#pragma once
#include <cstdint>

#include "player/user_context.h"

namespace game {

// How far the player has come through the world.
class StageProgress : public UserGroup {
  public:
    using UserGroup::UserGroup;

    bool IsStagePassed(int32_t stageId) const;
    // The stars of all passed stages of a difficulty.
    int32_t GetTotalStars(int32_t difficulty) const;
    // On a new local day, renews the battles of each stage and what else counts by day.
    void CheckThenResetSweepCount();
};

}  // namespace game
