#pragma once
#include "player/user_context.h"

namespace game {

// News that the server has for everybody.
class Announcements : public UserGroup {
  public:
    using UserGroup::UserGroup;

    // Asks for them if there are any.
    void InitAnnouncement();
};

}  // namespace game
