#pragma once
#include "ui/page_path.h"

namespace game::PagePaths {

inline constexpr const char* RuneMining = PAGE_PATH("ab_ui/Rune/RuneMiningPage");
inline constexpr const char* RuneMiningResult = PAGE_PATH("ab_ui/Rune/RuneMiningResultPage");
inline constexpr const char* RuneTips = PAGE_PATH("ab_ui/Rune/RuneTipsPage");
inline constexpr const char* RuneChoice = PAGE_PATH("ab_ui/Rune/RuneChoicePage");

}  // namespace game::PagePaths
