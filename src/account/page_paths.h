#pragma once
#include "ui/page_path.h"

namespace game::PagePaths {

inline constexpr const char* DataConflictDetail = PAGE_PATH("ab_startup/Account/DataConflictDetail");

}  // namespace game::PagePaths
