#include "server/world.h"

#include <openssl/rand.h>

#include <cstdio>

namespace server {

using namespace std::chrono;

World World::Real() {
    return {.now = [] { return floor<seconds>(system_clock::now()); },
            .roll =
                [] {
                    uint64_t number = 0;
                    if (RAND_bytes(reinterpret_cast<unsigned char*>(&number), sizeof number) != 1)
                        throw std::runtime_error("this machine has no chance to give");
                    return number;
                }};
}

std::string ToText(Time time) {
    const sys_days day = floor<days>(time);
    const year_month_day date = day;
    const hh_mm_ss clock(time - day);
    return fmt::format("{:04}-{:02}-{:02}T{:02}:{:02}:{:02}.000Z", int(date.year()), unsigned(date.month()),
                       unsigned(date.day()), clock.hours().count(), clock.minutes().count(),
                       clock.seconds().count());
}

Time ToTime(const std::string& text) {
    int year = 0, second = 0, hour = 0, minute = 0;
    unsigned month = 0, day = 0;
    const int numbers = std::sscanf(text.c_str(), "%4d-%2u-%2u%*1[T ]%2d:%2d:%2d", &year, &month, &day, &hour,
                                    &minute, &second);
    if (numbers != 3 && numbers != 6) return {};
    const auto date = std::chrono::year(year) / std::chrono::month(month) / std::chrono::day(day);
    if (!date.ok()) return {};
    return sys_days(date) + hours(hour) + minutes(minute) + seconds(second);
}

int64_t ToNumber(Time time) { return time.time_since_epoch().count(); }
Time ToTime(int64_t number) { return Time(seconds(number)); }

double InDays(Time time) { return duration<double, days::period>(time.time_since_epoch()).count(); }

Time StartOfDay(Time time) { return floor<days>(time); }

Time StartOfWeek(Time time) {
    const sys_days day = floor<days>(time);
    return day - (weekday(day) - Monday);
}

}  // namespace server
