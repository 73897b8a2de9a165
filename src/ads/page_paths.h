#pragma once
#include "ui/page_path.h"

namespace game::PagePaths {

inline constexpr const char* Film = PAGE_PATH("ab_startup/FilmPage");
inline constexpr const char* AttAlert = PAGE_PATH("ab_ui/Att/AttAlertPage");

}  // namespace game::PagePaths
