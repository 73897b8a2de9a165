#pragma once
#include "ui/page_path.h"

namespace game::PagePaths {

inline constexpr const char* ShufflesReward = PAGE_PATH("ab_startup/Home/ShufflesRewardPage");
inline constexpr const char* OpenReward = PAGE_PATH("ab_startup/Home/OpenRewardPage");
inline constexpr const char* GetReward = PAGE_PATH("ab_startup/Home/GetRewardPage");
inline constexpr const char* LevelUpPopup = PAGE_PATH("ab_ui/Popup/LevelUpPopupPage");

}  // namespace game::PagePaths
