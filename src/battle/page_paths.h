#pragma once
#include "ui/page_path.h"

namespace game::PagePaths {

inline constexpr const char* BattleFieldLoading = PAGE_PATH("ab_battle/Loading/BattleFieldLoadingPage");
inline constexpr const char* PVEBattle = PAGE_PATH("ab_battle/PVEBattlePage");
inline constexpr const char* PVEBattleLevel = PAGE_PATH("ab_battle/PVEBattleLevelPage");
inline constexpr const char* PVERoundBattle = PAGE_PATH("ab_battle/PVERoundBattlePage");

}  // namespace game::PagePaths
