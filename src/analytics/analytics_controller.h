#pragma once
#include "player/user_context.h"

namespace game {

class Message;

// Hears what all other rooms tell, and passes on to the makers what concerns them. The rooms know nothing of
// it: a table in analytics_controller.cpp says which message becomes which events.
class AnalyticsController : public UserGroup {
  public:
    using UserGroup::UserGroup;

    // Listens from now on.
    void Init();

  private:
    void OnTold(Message& message);
};

}  // namespace game
