#pragma once
#include <cstdint>
#include <string>

#include "player/user_context.h"

namespace game {

// Standing bonuses: for the first steps of a day the player gets more energy. Some he always has, others his
// talents switch on and raise.
class PlayerBuffs : public UserGroup {
  public:
    using UserGroup::UserGroup;

    enum : int32_t { FIRST_STEPS = 101, BETTER_STEPS = 102, EARLY_STEPS = 103, FAR_STEPS = 104 };

    bool IsPlayerBuffActive(int32_t playerBuffId) const;
    // The share of energy that a buff adds to each step of a day, such as "2021-03-05"; 0 for an inactive one
    // and for a day without steps. With checkStepsLimit, also once that day's used steps have reached its
    // end.
    double GetPlayerBuffForStep(int32_t playerBuffId, const std::string& day, bool checkStepsLimit) const;
    // The same for the player's day of today.
    double GetPlayerBuffForStep(int32_t playerBuffId, bool checkStepsLimit) const;
    // What all of them add today.
    double GetTotalTalentBuffRate() const;
};

}  // namespace game
