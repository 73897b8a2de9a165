/*
 * Ties three badges to whether some talent level can be bought now. For two of them the talent
 * feature must be open as well, which is asked first.
 */
#include "app/badge_rule.h"
#include "home/buildings.h"
#include "player/feature_gates.h"
#include "talents/talents.h"

namespace game {
namespace {

bool CanUpgrade() {
    return player<FeatureGates>().IsFunctionOpen_Talent() && player<Talents>().CheckTalentUpgrableState();
}

const BadgeRule s_health(BadgeType::Health_BasicSet_Talent, &CanUpgrade);
const BadgeRule s_player(BadgeType::Player_Tab_Tech,
                         [] { return player<Talents>().CheckTalentUpgrableState(); });
const BuildingBadge s_olaf(ViewItemType::HomeButton_Olaf, &CanUpgrade);

}  // namespace
}  // namespace game
