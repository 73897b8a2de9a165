#pragma once
#include <cstdint>

#include "player/user_context.h"

namespace game {

// Reminders that the phone shows while the game is closed: what has become ready, as far as the player wants
// to hear of it. They are planned each time he leaves, and cleared when he is back.
class PushController : public UserGroup {
  public:
    using UserGroup::UserGroup;

    // Plans them all, from what he has just now.
    void InitPush();
    // Whoever is signed in.
    static void ClearLocalNotifications();

  private:
    void ScheduleLocalPush_CollectStepsRefresh() const;
    void ScheduleLocalPush_ShopRefresh() const;
    void ScheduleLocalPush_PowerFull() const;
    void ScheduleLocalPush_DailyQuest() const;
    void ScheduleLocalPush_MapReward() const;
    void ScheduleLocalPush_DailyHealth(int32_t questId) const;
};

}  // namespace game
