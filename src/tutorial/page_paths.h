#pragma once
#include "ui/page_path.h"

namespace game::PagePaths {

inline constexpr const char* Tutorial = PAGE_PATH("ab_ui/Tutorial/TutorialPage");
inline constexpr const char* BattleTutorial = PAGE_PATH("ab_ui/Tutorial/BattleTutorialPage");
inline constexpr const char* Story = PAGE_PATH("ab_startup/StoryPage");
inline constexpr const char* Credits = PAGE_PATH("ab_ui/CreditsPage");

}  // namespace game::PagePaths
