#include "app/badge_rule.h"
#include "app/message.h"
#include "levelmap/star_rewards.h"

namespace game {
namespace {

// Whoever knows tells it with the message; without one there is nothing.
BadgeRule::Answer IsToldToShow(const BadgeRule::Question& question) {
    return question.message && question.message->Get<bool>("Show");
}

const BadgeRule s_starReward(BadgeType::LevelMap_StarReward,
                             [] { return player<StarRewards>().CanClaimAny(); });
const BadgeRule s_team(BadgeType::PVEPrepare_TeamButton, &IsToldToShow);

}  // namespace
}  // namespace game
