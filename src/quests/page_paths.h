#pragma once
#include "ui/page_path.h"

namespace game::PagePaths {

inline constexpr const char* QuestDetail = PAGE_PATH("ab_ui/Quest/QuestDetailPage");

}  // namespace game::PagePaths
