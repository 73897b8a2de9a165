#pragma once
#include <cstdint>

#include "player/user_context.h"

namespace game {

// Journeys of heroes who have nothing else to do.
class ExploreController : public UserGroup {
  public:
    using UserGroup::UserGroup;

    void Init();
    void CheckActionPointTimer();
    void CheckExploreTaskTimer();
    // Seconds until the next action point.
    double GetActionPointRecoverTime() const;
    // So many action points have come back.
    void HandleActionPointBusinessLogic(int32_t finishedTimes);
    // Replaces the journeys that nobody has begun.
    void HandleExploreRefreshBusinessLogic();
};

}  // namespace game
