#pragma once
#include "ui/page_path.h"

namespace game::PagePaths {

inline constexpr const char* DarkRush = PAGE_PATH("ab_ui/DarkRush/DarkRushPage");
inline constexpr const char* DarkRushTeam = PAGE_PATH("ab_ui/DarkRush/DarkRushTeamPage");
inline constexpr const char* DarkRushHeroSelect = PAGE_PATH("ab_ui/DarkRush/DarkRushHeroSelectPage");

}  // namespace game::PagePaths
