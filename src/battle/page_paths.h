/*
 * Gives each battle page one compile-time path, built by PAGE_PATH from a folder and a page name,
 * so code that opens a page uses a constant and not its own spelling of the path. The constants
 * are inline, so every source file that includes them shares one definition. They hold text only:
 * nothing here loads a page or checks that it exists.
 */
#pragma once
#include "ui/page_path.h"

namespace game::PagePaths {

inline constexpr const char* BattleFieldLoading = PAGE_PATH("ab_battle/Loading/BattleFieldLoadingPage");
inline constexpr const char* PVEBattle = PAGE_PATH("ab_battle/PVEBattlePage");
inline constexpr const char* PVEBattleLevel = PAGE_PATH("ab_battle/PVEBattleLevelPage");
inline constexpr const char* PVERoundBattle = PAGE_PATH("ab_battle/PVERoundBattlePage");
inline constexpr const char* PVPRoundBattle = PAGE_PATH("ab_battle/PVPRoundBattlePage");
inline constexpr const char* PVPBattle = PAGE_PATH("ab_battle/PVPBattlePage");
inline constexpr const char* PVEBattleTeam = PAGE_PATH("ab_battle/PVEBattleTeamPage");
inline constexpr const char* PVEHeroSelect = PAGE_PATH("ab_battle/PVEHeroSelectPage");
inline constexpr const char* PVEVictory = PAGE_PATH("ab_battle/PVEVictoryPage");
inline constexpr const char* PVPResult = PAGE_PATH("ab_battle/PVPResultPage");
inline constexpr const char* DarkRushVictory = PAGE_PATH("ab_battle/DarkRushVictoryPage");
inline constexpr const char* BattleRule = PAGE_PATH("ab_battle/BattleRulePage");
inline constexpr const char* PVEDefeat = PAGE_PATH("ab_battle/PVEDefeatPage");

}  // namespace game::PagePaths
