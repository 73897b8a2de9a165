#pragma once
#include <string>

#include "app/date_time.h"

namespace game {

// The game's own time. It follows the server's clock once a login has told it, so that changing the phone's
// clock gains nothing.
class AppClock {
  public:
    static DateTime UtcNow();
    // Midnight of the current universal day.
    static DateTime Today();
    // Whole days since the first login of this installation: 0 before it, and 1 from the start.
    static int InGameDays();
    // Seconds since the device started.
    static double SystemUptime();

    // The server's time, known from now on; the empty date forgets it, and the device's clock holds again.
    static void SetServerTime(DateTime utc);

    // The one form in which dates are stored and sent: "2021-03-05T14:07:09.123".
    static std::string FormatDateTimeToString(DateTime time);
    // "Today", "Yesterday", or the date in figures.
    static std::string GetDateFriendlyString(DateTime date);
};

}  // namespace game
