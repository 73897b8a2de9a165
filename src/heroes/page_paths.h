#pragma once
#include "ui/page_path.h"

namespace game::PagePaths {

inline constexpr const char* HeroDetials = PAGE_PATH("ab_ui/Heros/HeroDetialsPage");

}  // namespace game::PagePaths
