#pragma once
#include "ui/page_path.h"

namespace game::PagePaths {

inline constexpr const char* PetGetNew = PAGE_PATH("ab_ui/Pet/PetGetNewPage");

}  // namespace game::PagePaths
