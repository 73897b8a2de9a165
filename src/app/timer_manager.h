#pragma once
#include <cstdint>

#include "engine/base/delegate.h"

namespace game {

// The one repeating timer of the game. It ticks once a second while the player is in the game and, on a tick,
// calls every listener whose interval has run out: refills, refreshes, count-down texts, the change of the
// day. It counts ticks, not time: none are made up for after the app was away, so logic that must follow the
// clock looks at the clock.
//
// A listener is known by its handler and its type; the type is handed back to it. Changes made while a tick
// runs count from the next frame on. Listeners whose object is gone are forgotten.
class TimerManager {
  public:
    using OnTimerEventHandler = engine::Delegate<void(int type)>;

    // No listener fires more often than this.
    static constexpr double MinTriggerMilliSeconds = 200;

    // Ticks every 1 / boostFactor seconds from now on. Listeners stay.
    static void StartTimer(double boostFactor);
    // The time between two ticks in milliseconds.
    static double Interval();

    // Ignored until the timer was first started. A listener that is there already keeps its interval; to give
    // it a new one, remove and add it.
    static void AddListener(const OnTimerEventHandler& handler, int type, double triggerMilliSeconds);
    static void RemoveListener(const OnTimerEventHandler& handler, int type);
    // Also stops ticking until the next start.
    static void RemoveAllListeners();

    // The frame loop calls these. A test may tick by hand: Update, then OnTimerEvent.
    static void Update();
    static void OnTimerEvent();
};

}  // namespace game
