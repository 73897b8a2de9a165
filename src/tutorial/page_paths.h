#pragma once
#include "ui/page_path.h"

namespace game::PagePaths {

inline constexpr const char* Tutorial = PAGE_PATH("ab_ui/Tutorial/TutorialPage");

}  // namespace game::PagePaths
