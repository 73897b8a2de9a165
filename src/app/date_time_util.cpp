/*
 * Converts between dates and Unix seconds and finds the bounds of days and weeks. Both directions
 * of the Unix conversion measure from one epoch in universal time, and the local variant only
 * shifts the universal result.
 */
#include "app/date_time_util.h"

namespace game {
namespace {

constexpr TimeSpan WEEK(7 * TimeSpan::TICKS_PER_DAY);

DateTime UnixEpoch() { return DateTime(1970, 1, 1, DateTimeKind::Utc); }

}  // namespace

double DateTimeUtil::ToUnixTimestamp(DateTime value) {
    return (value.ToUniversalTime() - UnixEpoch()).TotalSeconds();
}

DateTime DateTimeUtil::UnixTimeStampToDateTime(double unixTimeStamp) {
    return UnixTimeStampToDateTimeUTC(unixTimeStamp).ToLocalTime();
}

DateTime DateTimeUtil::UnixTimeStampToDateTimeUTC(double unixTimeStamp) {
    return UnixEpoch().AddSeconds(unixTimeStamp);
}

DateTime DateTimeUtil::StartOfDay(DateTime theDate) { return theDate.Date(); }

DateTime DateTimeUtil::EndOfDay(DateTime theDate) {
    return theDate.Date().AddTicks(TimeSpan::TICKS_PER_DAY - 1);
}

DateTime DateTimeUtil::StartOfWeek(DateTime date) {
    // Monday, 1, gives (1 + 6) % 7 = 0 and Sunday, 0, gives 6, so Sunday closes the week that
    // began six days before.
    const int daysSinceMonday = (int(date.DayOfWeek()) + 6) % 7;
    return date.AddDays(-daysSinceMonday).Date();
}

bool DateTimeUtil::IsSameWeekWith(DateTime date, DateTime anotherDate) {
    const DateTime monday = StartOfWeek(date);
    // The end is left out: midnight of the next Monday belongs to the next week.
    return anotherDate >= monday && anotherDate < monday + WEEK;
}

DateTime DateTimeUtil::ParseToLocalDate(std::string_view date) {
    return DateTime::ParseOrMin(date).ToUniversalTime();
}

std::string DateTimeUtil::ToDayString(DateTime theDate) { return theDate.ToString("yyyy-MM-dd"); }

}  // namespace game
