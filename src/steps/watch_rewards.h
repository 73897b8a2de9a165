#pragma once
#include <cstdint>
#include <string>
#include <vector>

#include "app/custom_double.h"
#include "app/ordered_map.h"
#include "player/user_context.h"

namespace game {

// What the chests of one message brought, for the alert that shows it.
struct AppleWatchRewardModel {
    std::vector<int32_t> openRewardIds;
    OrderedMap<int32_t, CustomDouble> currencys;
};

// Chests that the player's watch has earned. Of each day 30 are paid, counted in a box of that day.
class WatchRewards : public UserGroup {
  public:
    using UserGroup::UserGroup;

    // Grants what the watch has told while nobody could take it.
    void ClaimQueuedRewards();
    // A message of the watch, as JSON.
    void ClaimAppleWatchReward(const std::string& message);

    // The boxes of the coming days, made if there are none.
    void InitAppleWatchReward();
    // Drops the boxes of past days and adds as many new ones, so that each day has one; sorted by day.
    void SortAndRemoveEarlyDays();
    // Pays chests by their rows in PBAppleWatchRewardConfig.
    OrderedMap<int32_t, CustomDouble> AddAppleWatchReward(const std::vector<int32_t>& watchBoxies);

  private:
    bool TakeChest(const std::string& date);
};

}  // namespace game
