#pragma once
#include <cstdint>
#include <string>

#include "player/user_context.h"

namespace Torvane::Game {
class PBServerIOBaseRequestModel;
}

namespace game {

struct StepActivity;

// The player's steps: counted by his phone or a health service, day by day.
class StepController : public UserGroup {
  public:
    using UserGroup::UserGroup;

    // The record of a day, such as "2021-03-05"; nothing where there is none.
    StepActivity* FindActivity(const std::string& day) const;
    // Adds steps that were won, not walked, to today's, and tells everybody.
    void CollectStep(int32_t stepCount);
    // Files yesterday's steps in the history, and begins a new day.
    void HandleActivityWhenDayChange();
    // Tells the server of the newest day.
    void AddLatestDay(Torvane::Game::PBServerIOBaseRequestModel& request) const;
};

}  // namespace game
