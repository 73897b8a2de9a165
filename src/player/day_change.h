#pragma once
#include "app/date_time.h"
#include "player/user_context.h"

namespace game {

// Lets a new day begin for the player at his local midnight, or as soon as the game runs again after it:
// steps and daily limits first, then message Day_Changed tells everybody else. Whatever a feature does once a
// day hangs on that message.
class DayChange : public UserGroup {
  public:
    using UserGroup::UserGroup;

    void Init();
    // Looks at the clock every second from now on.
    void StartTimer();

  private:
    void OnTimer(int type);

    DateTime m_lastLook;  // universal
};

}  // namespace game
