#pragma once
#include "ui/page_path.h"

namespace game::PagePaths {

inline constexpr const char* Announcements = PAGE_PATH("ab_startup/AnnouncementDetail");

}  // namespace game::PagePaths
