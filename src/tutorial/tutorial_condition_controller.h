#pragma once
#include "player/user_context.h"

namespace game {

// Leads new players through the game.
class TutorialConditionController : public UserGroup {
  public:
    using UserGroup::UserGroup;

    void Init();
};

}  // namespace game
