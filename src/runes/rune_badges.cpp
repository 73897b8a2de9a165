#include "home/buildings.h"
#include "player/feature_gates.h"
#include "runes/rune_mining.h"

namespace game {

static const BuildingBadge s_mines(ViewItemType::HomeButton_Rune, [] {
    return player<FeatureGates>().IsFunctionOpen_RuneMine() && player<RuneMining>().EnableMiningWatchAds();
});

}  // namespace game
