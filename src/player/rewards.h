#pragma once
#include <cstdint>
#include <string>
#include <vector>

#include "player/reward.h"
#include "player/user_context.h"

namespace game {

// A reward of a letter or of the map's stars. Its id comes as text, from the server.
struct MailRewardModel {
    std::string itemID;
    int32_t type = 0;  // a RewardTypeIdentifies
    double count = 0;
};

// Turns what a letter, a quest or a chest promises into what the player owns.
class Rewards : public UserGroup {
  public:
    using UserGroup::UserGroup;

    // Grants it and saves it. What can't be read is logged and skipped.
    void CollectRewards(const MailRewardModel& reward);
    // Grants it; gear is saved by the caller.
    void CollectSingleReward(int32_t type, int32_t id, CustomDouble count);
    void CollectSingleReward(const CommonItemModel& reward) {
        CollectSingleReward(reward.type, reward.id, reward.count);
    }
    void CollectMultipleRewards(const std::vector<CommonItemModel>& rewards);

    // Draws what a chest gives, without granting it. No entry comes twice.
    static std::vector<CommonItemModel> OpenChest(int32_t chestId);

    // The stars earned in a difficulty as a share of those that a reward needs.
    float GetPercentOfRewards(int32_t needsStars, int32_t difficulty) const;

  private:
    void GrantRune(int32_t runeId);
    void GrantPassVip();
};

}  // namespace game
