#pragma once
#include "ui/page_path.h"

namespace game::PagePaths {

inline constexpr const char* LevelMap = PAGE_PATH("ab_startup/LevelMap/LevelMapPage");
inline constexpr const char* LevelMapUI = PAGE_PATH("ab_startup/LevelMap/LevelMapUIPage");
inline constexpr const char* NewDifficulty = PAGE_PATH("ab_startup/LevelMap/NewDifficultyPage");
inline constexpr const char* PVEBattlePrepare = PAGE_PATH("ab_battle/PVEBattlePreparePage");
inline constexpr const char* Sweep = PAGE_PATH("ab_battle/sweep/SweepPage");

}  // namespace game::PagePaths
