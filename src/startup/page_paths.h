#pragma once
#include "ui/page_path.h"

namespace game::PagePaths {

inline constexpr const char* Loading = PAGE_PATH("ab_loading/Loading/LoadingPage");

}  // namespace game::PagePaths
