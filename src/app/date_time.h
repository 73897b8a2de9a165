#pragma once
#include <compare>
#include <cstdint>
#include <optional>
#include <string>
#include <string_view>

namespace game {

// A span of time in ticks of 100 ns. Days(), Hours() and so on are its parts (1 day 2:03:04 has 2 hours),
// TotalDays(), TotalHours() and so on the whole span in that unit.
class TimeSpan {
  public:
    static constexpr int64_t TICKS_PER_MILLISECOND = 10'000;
    static constexpr int64_t TICKS_PER_SECOND = 1000 * TICKS_PER_MILLISECOND;
    static constexpr int64_t TICKS_PER_MINUTE = 60 * TICKS_PER_SECOND;
    static constexpr int64_t TICKS_PER_HOUR = 60 * TICKS_PER_MINUTE;
    static constexpr int64_t TICKS_PER_DAY = 24 * TICKS_PER_HOUR;

    constexpr TimeSpan() = default;
    explicit constexpr TimeSpan(int64_t ticks) : m_ticks(ticks) {}
    static TimeSpan FromDays(double days) { return FromTicks(days * double(TICKS_PER_DAY)); }
    static TimeSpan FromHours(double hours) { return FromTicks(hours * double(TICKS_PER_HOUR)); }
    static TimeSpan FromMinutes(double minutes) { return FromTicks(minutes * double(TICKS_PER_MINUTE)); }
    static TimeSpan FromSeconds(double seconds) { return FromTicks(seconds * double(TICKS_PER_SECOND)); }

    constexpr int64_t Ticks() const { return m_ticks; }
    constexpr int Days() const { return int(m_ticks / TICKS_PER_DAY); }
    constexpr int Hours() const { return int(m_ticks / TICKS_PER_HOUR % 24); }
    constexpr int Minutes() const { return int(m_ticks / TICKS_PER_MINUTE % 60); }
    constexpr int Seconds() const { return int(m_ticks / TICKS_PER_SECOND % 60); }
    constexpr double TotalDays() const { return double(m_ticks) / double(TICKS_PER_DAY); }
    constexpr double TotalHours() const { return double(m_ticks) / double(TICKS_PER_HOUR); }
    constexpr double TotalMinutes() const { return double(m_ticks) / double(TICKS_PER_MINUTE); }
    constexpr double TotalSeconds() const { return double(m_ticks) / double(TICKS_PER_SECOND); }
    constexpr double TotalMilliseconds() const { return double(m_ticks) / double(TICKS_PER_MILLISECOND); }

    friend constexpr auto operator<=>(TimeSpan, TimeSpan) = default;
    friend constexpr TimeSpan operator+(TimeSpan a, TimeSpan b) { return TimeSpan(a.m_ticks + b.m_ticks); }
    friend constexpr TimeSpan operator-(TimeSpan a, TimeSpan b) { return TimeSpan(a.m_ticks - b.m_ticks); }
    friend constexpr TimeSpan operator-(TimeSpan a) { return TimeSpan(-a.m_ticks); }

  private:
    // Rounds to the nearest tick. A number that is too large gives the longest span, NaN gives an empty one.
    static TimeSpan FromTicks(double ticks);

    int64_t m_ticks = 0;
};

enum class DateTimeKind : uint8_t { Unspecified = 0, Utc = 1, Local = 2 };
enum class DayOfWeek { Sunday, Monday, Tuesday, Wednesday, Thursday, Friday, Saturday };

// A date with its time of day, in ticks of 100 ns from the year 1 to the year 9999. Its kind tells whether it
// is universal time, the time on the player's clock, or unknown. Comparisons ignore the kind: convert both
// sides to the same one first. A sum beyond the range gives its first or last moment. The empty value, the
// minimum date, stands for "never" in stored records.
class DateTime {
  public:
    static constexpr int64_t MAX_TICKS = 3'155'378'975'999'999'999;

    constexpr DateTime() = default;
    explicit DateTime(int64_t ticks, DateTimeKind kind = DateTimeKind::Unspecified);
    // A day or time that doesn't exist gives the minimum date.
    DateTime(int year, int month, int day, DateTimeKind kind = DateTimeKind::Unspecified);
    DateTime(int year, int month, int day, int hour, int minute, int second,
             DateTimeKind kind = DateTimeKind::Unspecified);

    // The device's clock. Rules that must not follow it ask AppClock::UtcNow instead.
    static DateTime Now();
    static DateTime UtcNow();

    // Reads a date with an optional time in any common style: the fixed form of stored rows, ISO 8601, or a
    // phone's own ("3/5/2021 2:07:09 PM", "05.03.2021 14:07", "2021年3月5日"). Where the text names a time
    // zone, the result is converted to local time; otherwise its kind is Unspecified.
    static std::optional<DateTime> TryParse(std::string_view text);
    static DateTime ParseOrMin(std::string_view text) { return TryParse(text).value_or(DateTime()); }

    // Packs ticks and kind into one number, as stored rows and mails keep them: the kind takes the two
    // highest bits.
    static DateTime FromBinary(int64_t binary);
    int64_t ToBinary() const;

    constexpr int64_t Ticks() const { return m_ticks; }
    constexpr DateTimeKind Kind() const { return m_kind; }
    int Year() const;
    int Month() const;
    int Day() const;
    int Hour() const { return TimeOfDay().Hours(); }
    int Minute() const { return TimeOfDay().Minutes(); }
    int Second() const { return TimeOfDay().Seconds(); }
    game::DayOfWeek DayOfWeek() const;
    TimeSpan TimeOfDay() const { return TimeSpan(m_ticks % TimeSpan::TICKS_PER_DAY); }
    // The same day at midnight.
    DateTime Date() const { return *this - TimeOfDay(); }

    DateTime AddTicks(int64_t ticks) const { return *this + TimeSpan(ticks); }
    DateTime AddSeconds(double seconds) const { return *this + TimeSpan::FromSeconds(seconds); }
    DateTime AddMinutes(double minutes) const { return *this + TimeSpan::FromMinutes(minutes); }
    DateTime AddHours(double hours) const { return *this + TimeSpan::FromHours(hours); }
    DateTime AddDays(double days) const { return *this + TimeSpan::FromDays(days); }
    // The same day of another month, or that month's last day.
    DateTime AddMonths(int months) const;

    // Convert between universal time and the device's time zone. A value of the wanted kind stays as it is;
    // one of the kind Unspecified is taken for the other kind.
    DateTime ToUniversalTime() const;
    DateTime ToLocalTime() const;
    // Changes the kind and leaves date and time as they are.
    DateTime WithKind(DateTimeKind kind) const { return DateTime(m_ticks, kind); }

    // Formats with patterns such as "yyyy-MM-dd HH:mm:ss.fff", "h:mm tt" or "dddd"; names in the culture's
    // language.
    std::string ToString(std::string_view pattern, const std::string& culture = "en-US") const;
    // Writes the date in figures, as is usual in the device's language: "3/5/2021", "05.03.2021".
    std::string ToShortDateString() const;

    friend constexpr auto operator<=>(DateTime a, DateTime b) { return a.m_ticks <=> b.m_ticks; }
    friend constexpr bool operator==(DateTime a, DateTime b) { return a.m_ticks == b.m_ticks; }
    friend constexpr TimeSpan operator-(DateTime a, DateTime b) { return TimeSpan(a.m_ticks - b.m_ticks); }
    friend DateTime operator+(DateTime date, TimeSpan span);
    friend DateTime operator-(DateTime date, TimeSpan span) { return date + -span; }

  private:
    int64_t m_ticks = 0;
    DateTimeKind m_kind = DateTimeKind::Unspecified;
};

}  // namespace game
