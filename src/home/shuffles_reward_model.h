#pragma once
#include <cstdint>
#include <string>
#include <vector>

#include "player/reward.h"

namespace game {

// A chest that is opened card by card: what lies in it, and where it comes from.
struct ShufflesRewardModel {
    enum class BoxType : int32_t { Yellow = 1, Blue = 2, Copper = 3, Purple = 4 };

    int32_t lv = 0;  // the step phase that it is for
    std::string date;
    bool history = false;  // of an earlier day
    BoxType boxType = BoxType::Blue;
    std::vector<Reward> rewards;
};

}  // namespace game
