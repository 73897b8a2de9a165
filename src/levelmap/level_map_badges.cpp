#include "app/badge_rule.h"
#include "levelmap/land_coins.h"
#include "levelmap/star_rewards.h"
#include "player/currency_type.h"
#include "player/wallet.h"

namespace game {

// Stamina or coins would come in vain from now on.
static const BadgeRule s_map(BadgeType::Home_Button_Adventure, [] {
    return player<Wallet>().IsCurrencyFull(CurrencyType::STAMINA) ||
           player<LandCoins>().CheckLevelMapCollectFull();
});
static const BadgeRule s_starReward(BadgeType::LevelMap_StarReward,
                                    [] { return player<StarRewards>().CanClaimAny(); });

}  // namespace game
