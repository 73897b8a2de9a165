#include "app/badge_rule.h"
#include "levelmap/land_coins.h"
#include "levelmap/star_rewards.h"

namespace game {

// Something lies on the map that he can pick up. Full stamina is no such thing: it would mark every morning.
static const BadgeRule s_map(BadgeType::Home_Button_Adventure, [] {
    return player<LandCoins>().CheckLevelMapCollectFull() || player<StarRewards>().CanClaimAny();
});
static const BadgeRule s_starReward(BadgeType::LevelMap_StarReward,
                                    [] { return player<StarRewards>().CanClaimAny(); });

}  // namespace game
