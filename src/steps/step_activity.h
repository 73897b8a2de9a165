#pragma once
#include "storage/rows/player_rows.h"

namespace game {

// One day of the player's steps: how many he has walked, how many of them are used, and what each was worth.
struct StepActivity : DBStepActivity {
    explicit StepActivity(const DBStepActivity& row) : DBStepActivity(row) {}
    const DBStepActivity& ToDBModel() const { return *this; }
};

}  // namespace game
