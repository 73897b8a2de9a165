#pragma once
#include "ui/page_path.h"

namespace game::PagePaths {

inline constexpr const char* HomeMap = PAGE_PATH("ab_startup/Home/HomeMapPage");
inline constexpr const char* HomeUI = PAGE_PATH("ab_startup/Home/HomeUIPage");
inline constexpr const char* CommonUI = PAGE_PATH("ab_startup/Home/CommonUIPage");
inline constexpr const char* CollectReward = PAGE_PATH("ab_startup/Home/CollectRewardPage");

}  // namespace game::PagePaths
