#include "app/badge_rule.h"
#include "levelmap/star_rewards.h"

namespace game {

static const BadgeRule s_starReward(BadgeType::LevelMap_StarReward,
                                    [] { return player<StarRewards>().CanClaimAny(); });

}  // namespace game
