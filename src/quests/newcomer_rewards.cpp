#include "quests/newcomer_rewards.h"

namespace game {

void NewcomerRewards::OnNewbeeRewardTrigger() {}

}  // namespace game
