#pragma once
#include "ui/page_path.h"

namespace game::PagePaths {

inline constexpr const char* QuestDetail = PAGE_PATH("ab_ui/Quest/QuestDetailPage");
inline constexpr const char* QuestDetailAlert = PAGE_PATH("ab_ui/QuestDetail");
inline constexpr const char* NewbeeReward = PAGE_PATH("ab_ui/Newbee/NewbeeRewardPage");
inline constexpr const char* Pass = PAGE_PATH("ab_ui/Pass/PassPage");
inline constexpr const char* PassBuyLevel = PAGE_PATH("ab_ui/Pass/PassBuyLevelPage");

}  // namespace game::PagePaths
