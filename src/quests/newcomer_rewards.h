#pragma once
#include <cstdint>
#include <memory>
#include <vector>

#include "player/reward.h"
#include "player/user_context.h"
#include "storage/rows/quest_rows.h"

namespace Torvane::Game {
class PBNewbeeRewardModel;
}

namespace game {

// One day's gift. It opens at its universal midnight, and waits for the player from then on.
struct NewbeeRewardModel : DBNewbeeRewardModel {
    explicit NewbeeRewardModel(const DBNewbeeRewardModel& row) : DBNewbeeRewardModel(row) {}
    explicit NewbeeRewardModel(const Torvane::Game::PBNewbeeRewardModel& record);
    const DBNewbeeRewardModel& ToDBModel() const { return *this; }
    Torvane::Game::PBNewbeeRewardModel ConvertToProtoBuffer() const;

    bool IsOpen() const;  // also when it was collected
    bool IsCollectable() const { return !isCollected && IsOpen(); }
    std::vector<CommonItemModel> GetRewards() const;
};

// A gift for each of the player's first days.
class NewcomerRewards : public UserGroup {
  public:
    using UserGroup::UserGroup;
    using Gift = std::shared_ptr<NewbeeRewardModel>;

    // By day. The first day is that of the first look.
    const std::vector<Gift>& GetGifts();
    // Whether any is left for him.
    bool CheckNeweeRewardAwableState();
    // Whether he can collect one now.
    bool HasCollectableGift();
    // Shows the gifts if one waits while he stands before his tower.
    void OnNewbeeRewardTrigger();
    // Asks the server, and gives him what the day holds. A toast says why when nothing comes of it.
    void Collect(const Gift& gift);

  private:
    void Grant(NewbeeRewardModel& gift);
};

}  // namespace game
