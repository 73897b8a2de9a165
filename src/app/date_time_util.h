#pragma once
#include <string>
#include <string_view>

#include "app/date_time.h"

namespace game {

// Days, weeks and Unix time, as every feature counts them. A value of no kind is read as local time.
namespace DateTimeUtil {

double ToUnixTimestamp(DateTime value);
DateTime UnixTimeStampToDateTime(double unixTimeStamp);
DateTime UnixTimeStampToDateTimeUTC(double unixTimeStamp);

DateTime StartOfDay(DateTime theDate);
// The last moment of the day.
DateTime EndOfDay(DateTime theDate);
// Weeks begin on Monday at midnight.
DateTime StartOfWeek(DateTime date);
bool IsSameWeekWith(DateTime date, DateTime anotherDate);

// Reads a configured date, written in the device's local time unless it names an offset, as universal time.
DateTime ParseToLocalDate(std::string_view date);
// The key under which a day's steps and counters are filed: "2021-03-05".
std::string ToDayString(DateTime theDate);

}  // namespace DateTimeUtil
}  // namespace game
