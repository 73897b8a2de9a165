#pragma once
#include "ui/page_path.h"

namespace game::PagePaths {

inline constexpr const char* HeroDetail = PAGE_PATH("ab_ui/Heros/HeroDetailPage");
inline constexpr const char* HeroGearChoice = PAGE_PATH("ab_ui/Heros/HeroGearChoicePage");
inline constexpr const char* Starup = PAGE_PATH("ab_ui/Heros/StarupPage");

}  // namespace game::PagePaths
