#pragma once
#include <cstdint>
#include <string>
#include <vector>

#include "app/custom_double.h"
#include "app/ordered_map.h"

namespace Torvane::Game {
class PBServerRewardModel;
}

namespace game {

// A reward of several items, grouped by kind, and how large their icons are.
struct ItemsLayoutViewModel {
    using Amounts = OrderedMap<int32_t, CustomDouble>;

    int itemWidth = 0;
    int itemHeight = 0;
    int itemFontSize = 0;
    int itemStarSize = 0;
    int itemBgMergeSize = 0;    // inset of the background
    int itemIconMergeSize = 0;  // inset of the picture
    Amounts currencys;
    std::vector<int32_t> heros;
    std::vector<int32_t> gears;
    std::vector<int32_t> skins;
    Amounts petFragments;
    std::vector<int32_t> runes;
    std::vector<int32_t> loots;
    bool passVip = false;

    // Adds one entry of a server's reward list to the target, and returns that. An entry whose id or amount
    // is no number is left out.
    static ItemsLayoutViewModel& UpdateLayoutViewModel(ItemsLayoutViewModel& target,
                                                       const Torvane::Game::PBServerRewardModel& reward);
};

struct ItemsLayoutWithNameViewModel : ItemsLayoutViewModel {
    std::vector<std::string> names;  // in the order in which the icons stand
};

}  // namespace game
