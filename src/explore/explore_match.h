#pragma once
#include <vector>

#include "explore/explore_teams.h"

namespace game {

// Looks for the weakest heroes who fit a journey.
//
// A team begins with a core of neighbours, from the weakest on; others join it until the base requirement is
// met, and with `advanced` that one, too. Where it can't be, a team that meets the base alone will do. Nobody
// when none does. Without `others`, the core stays alone.
ExploreTeams::Heroes FindExploreMatchHeroFormation(ExploreTeams::Heroes candidates, int coreSize,
                                                   const ExploreRequirement& base,
                                                   const ExploreRequirement& advanced = {},
                                                   ExploreTeams::Heroes others = {});

// Orders them from the weakest on, by what the requirement looks at.
void SortHeroModelByExploreRequireType(ExploreTeams::Heroes& heroes, int32_t type);
// Those who reach the threshold, the weakest first.
ExploreTeams::Heroes FindHeroMatchExploreAdvanceRequire(const ExploreTeams::Heroes& heroes,
                                                        const ExploreRequirement& wanted);

}  // namespace game
