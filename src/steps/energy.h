#pragma once
#include "player/user_context.h"

namespace game {

// What steps and time become: energy for heroes, stamina for battles.
class Energy : public UserGroup {
  public:
    using UserGroup::UserGroup;

    // What a step is worth today, from the player's level and his talents.
    double GetEnergyOfStep() const;
    // Makes the day's steps worth that, after either has changed.
    void UpdateTodayEnergyRate();

    // Lets stamina come back for the time that has passed.
    void HandleStaminaBusinessLogic(double seconds);
};

}  // namespace game
