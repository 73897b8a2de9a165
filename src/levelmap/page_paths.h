#pragma once
#include "ui/page_path.h"

namespace game::PagePaths {

inline constexpr const char* LevelMap = PAGE_PATH("ab_startup/LevelMap/LevelMapPage");
inline constexpr const char* LevelMapUI = PAGE_PATH("ab_startup/LevelMap/LevelMapUIPage");
inline constexpr const char* PVEBattlePrepare = PAGE_PATH("ab_battle/PVEBattlePreparePage");

}  // namespace game::PagePaths
