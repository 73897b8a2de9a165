#pragma once
#include "ui/page_path.h"

namespace game::PagePaths {

inline constexpr const char* StepAlert = PAGE_PATH("ab_ui/StepAlert");
inline constexpr const char* StepTest = PAGE_PATH("ab_startup/StepTest/StepTestPage");
inline constexpr const char* AppleWatchReward = PAGE_PATH("ab_ui/AppleWatchReward");

}  // namespace game::PagePaths
