#include "quests/newcomer_rewards.h"

#include <algorithm>

#include "levelmap/stage_progress.h"
#include "player/user_model.h"

namespace game {

void NewcomerRewards::OnNewbeeRewardTrigger() {}

bool NewcomerRewards::CheckNeweeRewardAwableState() const {
    constexpr int32_t FIRST_STAGE = 10201;
    return player<StageProgress>().IsStagePassed(FIRST_STAGE) &&
           std::ranges::any_of(model().newbeeRewards, [](const auto& gift) { return !gift->isCollected; });
}

}  // namespace game
