#pragma once
#include "player/user_context.h"

namespace game {

// The weekly league of stored teams.
class TournamentController : public UserGroup {
  public:
    using UserGroup::UserGroup;

    void Init();
};

}  // namespace game
