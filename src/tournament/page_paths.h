#pragma once
#include "ui/page_path.h"

namespace game::PagePaths {

inline constexpr const char* Tournament = PAGE_PATH("ab_ui/Tournament/TournamentPage");
inline constexpr const char* TournamentPopup = PAGE_PATH("ab_ui/Popup/TournamentPopupPage");

}  // namespace game::PagePaths
