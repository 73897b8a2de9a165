#pragma once
#include "ui/page_path.h"

namespace game::PagePaths {

inline constexpr const char* Guild = PAGE_PATH("ab_ui/Guild/GuildPage");
inline constexpr const char* GuildOverview = PAGE_PATH("ab_ui/Guild/GuildOverviewPage");

}  // namespace game::PagePaths
