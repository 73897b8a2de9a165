#include "steps/watch_rewards.h"

namespace game {

void WatchRewards::ClaimQueuedRewards() {}

}  // namespace game
