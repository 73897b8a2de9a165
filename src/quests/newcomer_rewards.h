#pragma once
#include "player/user_context.h"
#include "storage/rows/activity_rows.h"

namespace game {

// One day's gift.
struct NewbeeRewardModel : DBNewbeeRewardModel {
    explicit NewbeeRewardModel(const DBNewbeeRewardModel& row) : DBNewbeeRewardModel(row) {}
};

// A gift for each of the player's first days.
class NewcomerRewards : public UserGroup {
  public:
    using UserGroup::UserGroup;

    // Shows the gifts if one waits.
    void OnNewbeeRewardTrigger();
    // Whether any is left for him.
    bool CheckNeweeRewardAwableState() const;
};

}  // namespace game
