#pragma once
#include "player/user_context.h"

namespace game {

// Leads new players through the game.
class TutorialConditionController : public UserGroup {
  public:
    using UserGroup::UserGroup;

    void Init();
    // Counts the first tours and the step test as done.
    void SkipTutorial();
};

}  // namespace game
