#pragma once
#include "ui/page_path.h"

namespace game::PagePaths {

inline constexpr const char* DebugConsole = PAGE_PATH("ab_ui/DebugConsole/DebugConsolePage");

}  // namespace game::PagePaths
