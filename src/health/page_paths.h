#pragma once
#include "ui/page_path.h"

namespace game::PagePaths {

inline constexpr const char* HealthMap = PAGE_PATH("ab_ui/Health/HealthMapPage");
inline constexpr const char* HealthMapUI = PAGE_PATH("ab_ui/Health/HealthMapUIPage");

}  // namespace game::PagePaths
