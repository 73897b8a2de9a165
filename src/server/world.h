#pragma once
#include <chrono>
#include <cstdint>
#include <functional>
#include <string>

namespace server {

using Time = std::chrono::sys_seconds;

// The clock and the dice that a server lives by. Tests bring their own.
struct World {
    std::function<Time()> now;
    std::function<uint64_t()> roll;  // any number

    // This machine's clock, and dice that nobody can foresee: keys of players are made of them.
    static World Real();
};

// "2026-03-01T18:30:00.000Z", as the game reads it, and back. "2026-03-01" is its midnight, and what is no
// such text is the beginning of time.
std::string ToText(Time time);
Time ToTime(const std::string& text);

// As the server's state keeps it: seconds since 1970.
int64_t ToNumber(Time time);
Time ToTime(int64_t number);

double InDays(Time time);  // since 1970

// Midnight before `time`, and midnight before the Monday of its week; both in UTC.
Time StartOfDay(Time time);
Time StartOfWeek(Time time);

}  // namespace server
