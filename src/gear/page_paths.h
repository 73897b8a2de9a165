#pragma once
#include "ui/page_path.h"

namespace game::PagePaths {

inline constexpr const char* Gear = PAGE_PATH("ab_ui/Gear/GearPage");

}  // namespace game::PagePaths
