#include "app/badge_rule.h"
#include "explore/explore_controller.h"
#include "player/feature_gates.h"

namespace game {
namespace {

bool IsOpen() { return player<FeatureGates>().IsFunctionOpen_Adventure(); }

const BadgeRule s_journeys(BadgeType::Event_Adventure,
                           [] { return IsOpen() && player<ExploreController>().GetExploreBadge(); });
const BadgeRule s_quests(BadgeType::Explore_Quest,
                         [] { return IsOpen() && player<ExploreController>().QuestBadge(); });

}  // namespace
}  // namespace game
