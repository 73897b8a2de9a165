#pragma once
#include <algorithm>
#include <tuple>
#include <vector>

namespace game {

// The rarest first, then by their rows: that brings repeats together.
template <class Reward>
void SortGachaRewards(std::vector<Reward>& rewards) {
    std::ranges::stable_sort(rewards, {},
                             [](const Reward& reward) { return std::tuple(-reward.rarity, reward.awardId); });
}

}  // namespace game
