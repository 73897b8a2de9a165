#pragma once
#include <cstdint>

#include "player/user_context.h"

namespace Torvane::Game {
class PBServerIOBaseRequestModel;
}

namespace game {

// The player's steps: counted by his phone or a health service, day by day.
class StepController : public UserGroup {
  public:
    using UserGroup::UserGroup;

    // Adds steps that were won, not walked, to today's, and tells everybody.
    void CollectStep(int32_t stepCount);
    // Files yesterday's steps in the history, and begins a new day.
    void HandleActivityWhenDayChange();
    // Tells the server of the newest day.
    void AddLatestDay(Torvane::Game::PBServerIOBaseRequestModel& request) const;
};

}  // namespace game
