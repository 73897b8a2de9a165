#pragma once
#include "ui/page_path.h"

namespace game::PagePaths {

inline constexpr const char* GachaReward = PAGE_PATH("ab_ui/Lottery/GachaRewardPage");
inline constexpr const char* TournamentCollectReward =
    PAGE_PATH("ab_ui/Tournament/TournamentCollectRewardPage");

}  // namespace game::PagePaths
