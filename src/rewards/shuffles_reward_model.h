#pragma once
#include <cstdint>
#include <string>
#include <vector>

#include "player/reward.h"
#include "rewards/box_type.h"

namespace game {

// A chest that is opened card by card: what lies in it, and where it comes from.
struct ShufflesRewardModel {
    int32_t lv = 0;  // the step phase that it is for
    std::string date;
    bool history = false;  // of an earlier day
    BoxType boxType = BoxType::Blue;
    std::vector<Reward> rewards;
};

}  // namespace game
