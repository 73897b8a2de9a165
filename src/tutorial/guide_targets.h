#pragma once
#include <cstdint>
#include <string>

namespace game {

// Where each step of the tutorial points. The table of steps doesn't say it: paths change with the pages.
class GuideTargets {
  public:
    // From the page down to the button; empty for a step that has none.
    static std::string GetPath(int32_t guideID);
    // The hero whom this step chooses from a list; 0 for all other steps.
    static int32_t GetHeroToChoose(int32_t guideID);
    // The step that a victory on this stage completes, whatever the player has skipped; 0 for none.
    static int32_t GetGuideOfVictory(int32_t stageID);
};

}  // namespace game
