#pragma once
#include <vector>

namespace game {

struct HeroModel;
struct HeroPropertyCellViewModel;

// The attributes that matter most to a hero's class, for a row of cells.
std::vector<HeroPropertyCellViewModel> MakeMainAttributeCells(const HeroModel& hero);

}  // namespace game
