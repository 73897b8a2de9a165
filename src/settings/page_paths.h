#pragma once
#include "ui/page_path.h"

namespace game::PagePaths {

inline constexpr const char* Feedback = PAGE_PATH("ab_ui/FeedbackPage");

}  // namespace game::PagePaths
