#pragma once
#include "ui/page_path.h"

namespace game::PagePaths {

inline constexpr const char* Film = PAGE_PATH("ab_startup/FilmPage");

}  // namespace game::PagePaths
