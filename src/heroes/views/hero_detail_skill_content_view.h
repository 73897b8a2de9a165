#pragma once
#include <vector>

#include "heroes/views/hero_detail_skill_cell_view.h"

namespace game {

struct HeroModel;

// What the skills tab of a hero's page shows: one cell for each place, with what a touch does. A skill that
// isn't in the tables is left out.
using HeroSkillCells = std::vector<HeroDetailSkillCellViewModel>;
HeroSkillCells SetupInitializeViewModels(const HeroModel& hero);
HeroSkillCells SetupPassiveViewModels(const HeroModel& hero);

}  // namespace game
