/*
 * Keeps the asset paths of the two talent pages as constants shared by their callers.
 */
#pragma once
#include "ui/page_path.h"

namespace game::PagePaths {

inline constexpr const char* TalentOverview = PAGE_PATH("ab_startup/Player/PlayerTechOverviewPage");
inline constexpr const char* TalentUpgrade = PAGE_PATH("ab_startup/Player/PlayerTechUpgradePage");

}  // namespace game::PagePaths
