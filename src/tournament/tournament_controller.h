#pragma once
#include "player/user_context.h"

namespace game {

class Message;

// Watches for what makes the tournament ready for the player.
class TournamentController : public UserGroup {
  public:
    using UserGroup::UserGroup;

    void Init();

  private:
    void OnUserLevelUp(Message& message);
};

}  // namespace game
