/*
 * Gives each page about journeys one constant for its path, so that whoever opens a page and the
 * page's own GetPagePath() use the same text, as happens with Adventure. All of them lie under
 * ab_ui/Adventure.
 */
#pragma once
#include "ui/page_path.h"

namespace game::PagePaths {

inline constexpr const char* Event = PAGE_PATH("ab_ui/Adventure/EventPage");
inline constexpr const char* Adventure = PAGE_PATH("ab_ui/Adventure/AdventurePage");
inline constexpr const char* ExploreQuest = PAGE_PATH("ab_ui/Adventure/ExploreQuestPage");
inline constexpr const char* ExploreTaskDetail = PAGE_PATH("ab_ui/Adventure/ExploreTaskDetailPage");
inline constexpr const char* ExploreTeam = PAGE_PATH("ab_ui/Adventure/ExploreTeamPage");
inline constexpr const char* ExploreHeroEdit = PAGE_PATH("ab_ui/Adventure/ExploreHeroEditPage");
inline constexpr const char* ExploreHeroSelect = PAGE_PATH("ab_ui/Adventure/ExploreHeroSelectPage");

}  // namespace game::PagePaths
