#pragma once
#include <string>

namespace game::Util {

// The time that is left, as timers show it, rounded to whole seconds. Full days are left out, so that 25
// hours read "01:00:00"; only the second form tells them.
std::string ToCountDownFormatString(double seconds);          // "03:05:09"
std::string ToCountDownFormatStringWithDays(double seconds);  // "2d", and below one day "03:05:09"

// With the units' letters and so many parts: 1 "3h", 2 "3h6m" (the minutes rounded up), 3 "3h5m9s". With 0
// there are two parts, or only the hours when there are no minutes.
std::string ToCountDownFormatStringWithUnit(double seconds, int count);

// How often a page looks at the time that is left, in milliseconds: no second is left out.
inline constexpr double COUNT_DOWN_EVERY = 500;

}  // namespace game::Util
