#pragma once
#include <string>

#include "app/date_time.h"
#include "player/user_context.h"

namespace game {

// Lets a new day begin for the player at his local midnight, or as soon as the game runs again after it:
// steps and daily limits first, then message Day_Changed tells everybody else. Whatever a feature does once a
// day hangs on that message.
//
// What a day gives, it gives once. Who flies west, or sets his phone there, meets a day again that had begun
// for him already: his own goes on until a later one begins.
class DayChange : public UserGroup {
  public:
    using UserGroup::UserGroup;

    void Init();
    // Looks at the clock every second from now on.
    void StartTimer();

    // The player's own day, as 2026-12-22.
    std::string GetDay();
    // Whether it has begun since then, so that what comes once a day comes again. The moment is universal.
    bool HasBegunSince(DateTime moment);
    // The same for his week, which begins on Monday.
    bool HasWeekBegunSince(DateTime moment);
    void SaveAll();

  private:
    void OnTimer(int type);
    void Look();
    void Load();

    DateTime m_lastLook;  // universal
    DateTime m_day;       // the latest that has begun for him; nothing before the first look
    DateTime m_begin;     // when that was noticed, universal
    DateTime m_weekBegin;
};

}  // namespace game
