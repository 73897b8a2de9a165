#pragma once
#include "ui/page_path.h"

namespace game::PagePaths {

inline constexpr const char* BattleFieldLoading = PAGE_PATH("ab_battle/Loading/BattleFieldLoadingPage");
inline constexpr const char* PVEBattleLevel = PAGE_PATH("ab_battle/PVEBattleLevelPage");

}  // namespace game::PagePaths
