#pragma once
#include "ui/page_path.h"

namespace game::PagePaths {

inline constexpr const char* PetDetail = PAGE_PATH("ab_ui/Pet/PetDetailPage");
inline constexpr const char* PetGetNew = PAGE_PATH("ab_ui/Pet/PetGetNewPage");
inline constexpr const char* PetStarup = PAGE_PATH("ab_ui/Pet/PetStarupPage");

}  // namespace game::PagePaths
