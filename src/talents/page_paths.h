#pragma once
#include "ui/page_path.h"

namespace game::PagePaths {

inline constexpr const char* TalentOverview = PAGE_PATH("ab_startup/Player/PlayerTechOverviewPage");

}  // namespace game::PagePaths
