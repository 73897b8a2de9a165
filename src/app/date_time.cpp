/*
 * Does the calendar, time zone, parsing and formatting work behind dates that are held as one
 * count of ticks. Calendar fields are worked out from the ticks on demand through std::chrono,
 * while ICU supplies zone offsets, names and the usual order of a date's figures. Parsing collects
 * numbers and words first and decides what they mean only at the end of the text. The device's
 * zone and the patterns found so far are kept in static variables without a lock, so these
 * functions rely on being called from one thread at a time.
 */
#include "app/date_time.h"

#include <fmt/format.h>
#include <unicode/dtfmtsym.h>
#include <unicode/dtptngen.h>
#include <unicode/locid.h>
#include <unicode/timezone.h>

#include <algorithm>
#include <chrono>
#include <cmath>

#include "app/culture_util.h"
#include "engine/base/device.h"

namespace game {
namespace {

// The ticks from the start of the year 1 to 1970, where std::chrono and ICU begin to count. They
// divide into exactly 719162 days.
constexpr int64_t TICKS_AT_UNIX_EPOCH = 621'355'968'000'000'000;
constexpr int DAYS_BEFORE_UNIX_EPOCH = int(TICKS_AT_UNIX_EPOCH / TimeSpan::TICKS_PER_DAY);
constexpr int64_t KIND_SHIFT = 62;
// The lower 62 bits. MAX_TICKS is below 2^62, so a valid count of ticks doesn't reach the two bits
// of the kind.
constexpr uint64_t TICKS_MASK = (uint64_t(1) << KIND_SHIFT) - 1;

std::chrono::year_month_day CalendarDay(int64_t ticks) {
    // The ticks are not negative, so the division rounds down to the start of the day. Days before
    // 1970 come out negative, which sys_days accepts.
    const int days = int(ticks / TimeSpan::TICKS_PER_DAY) - DAYS_BEFORE_UNIX_EPOCH;
    return std::chrono::sys_days(std::chrono::days(days));
}

// How far the device's time zone is ahead of universal time at a moment given in either of the two.
int64_t ZoneOffsetTicks(int64_t ticks, bool isLocal) {
    static std::string s_name;
    static std::unique_ptr<icu::TimeZone> s_zone;
    const std::string& name = engine::Device::Current().facts.timeZone;
    // The zone is built again only when the device reports another name, so a change of zone
    // during play takes effect with the next call. For a name that ICU doesn't know, it gives a
    // zone without an offset.
    if (!s_zone || name != s_name) {
        s_zone.reset(icu::TimeZone::createTimeZone(icu::UnicodeString::fromUTF8(name)));
        s_name = name;
    }
    const double milliseconds =
        std::floor(double(ticks - TICKS_AT_UNIX_EPOCH) / TimeSpan::TICKS_PER_MILLISECOND);
    int32_t raw = 0, summer = 0;
    UErrorCode status = U_ZERO_ERROR;
    // With isLocal, ICU takes the milliseconds as a reading of the local clock, otherwise as
    // universal time. Near a clock change the two can give different offsets. The sum is the
    // zone's standard offset plus summer time.
    s_zone->getOffset(milliseconds, isLocal, raw, summer, status);
    return U_SUCCESS(status) ? int64_t(raw + summer) * TimeSpan::TICKS_PER_MILLISECOND : 0;
}

std::string ToUtf8(const icu::UnicodeString& text) {
    std::string utf8;
    return text.toUTF8String(utf8);
}

// The order and signs in which a culture writes a date in figures, such as "M/d/y". Finding them out takes
// about a millisecond, which is long for a list of letters.
std::string FindFiguresPattern(const std::string& culture) {
    UErrorCode status = U_ZERO_ERROR;
    const std::unique_ptr<icu::DateTimePatternGenerator> generator(
        icu::DateTimePatternGenerator::createInstance(icu::Locale::createCanonical(culture.c_str()), status));
    if (U_FAILURE(status)) return "M/d/y";
    // "yMd" only names the wanted fields; ICU answers with the culture's own order and signs.
    return ToUtf8(generator->getBestPattern("yMd", status));
}

const std::string& FiguresPattern(const std::string& culture) {
    static std::map<std::string, std::string> s_patterns;
    // One lookup both finds the entry and makes an empty one that the next line fills. The
    // returned reference stays valid when more cultures are added, because a map doesn't move its
    // entries.
    const auto [known, isNew] = s_patterns.try_emplace(culture);
    if (isNew) known->second = FindFiguresPattern(culture);
    return known->second;
}

enum class Names { Months, ShortMonths, Days, ShortDays, DayHalves };

// The index is the one of ICU's lists: months start at 0, but weekdays at 1 with Sunday. An index
// past the end or a failure gives an empty name.
std::string NameOf(Names names, int index, const std::string& culture) {
    UErrorCode status = U_ZERO_ERROR;
    const icu::DateFormatSymbols symbols(icu::Locale::createCanonical(culture.c_str()), status);
    if (U_FAILURE(status)) return {};
    int32_t count = 0;
    const icu::UnicodeString* list = nullptr;
    switch (names) {
        case Names::Months:
            list = symbols.getMonths(count);
            break;
        case Names::ShortMonths:
            list = symbols.getShortMonths(count);
            break;
        case Names::Days:
            list = symbols.getWeekdays(count);
            break;
        case Names::ShortDays:
            list = symbols.getShortWeekdays(count);
            break;
        case Names::DayHalves:
            list = symbols.getAmPmStrings(count);
            break;
    }
    return index < count ? ToUtf8(list[index]) : std::string();
}

// Reads a date by what its numbers and words can mean, left to right.
class DateReader {
  public:
    // Keeps only a view, so the text must outlive the reader. Reading uses up the text, so a
    // reader serves for one call of Read().
    explicit DateReader(std::string_view text) : m_rest(text) {}

    std::optional<DateTime> Read() {
        while (!m_rest.empty()) {
            const char c = m_rest.front();
            // A sign before any time is a separator, as in "2021-03-05"; after one it starts a
            // zone offset, as in "14:07-05:00". Each branch either takes at least one character or
            // fails, so the loop comes to an end.
            const bool understood = c >= '0' && c <= '9'                        ? ReadNumber()
                                    : (c == '+' || c == '-') && !m_time.empty() ? ReadOffset()
                                    : std::string_view(" \t\r\n/-.,").find(c) != std::string_view::npos
                                        ? SkipSign()
                                        : ReadWord();
            if (!understood) return std::nullopt;
        }
        return Result();
    }

  private:
    // Longer numbers than a second's fraction have no place in a date.
    static constexpr size_t MAX_DIGITS = 9;

    std::string_view TakeDigits() {
        const size_t end = std::min(m_rest.find_first_not_of("0123456789"), m_rest.size());
        const std::string_view digits = m_rest.substr(0, end);
        m_rest.remove_prefix(end);
        return digits;
    }

    // Has no check for overflow: callers pass nine digits at most, which fit into an int.
    static int ToInt(std::string_view digits) {
        int value = 0;
        for (const char digit : digits) value = value * 10 + (digit - '0');
        return value;
    }

    bool Take(std::string_view start) {
        if (!m_rest.starts_with(start)) return false;
        m_rest.remove_prefix(start.size());
        return true;
    }

    bool ReadNumber() {
        const std::string_view digits = TakeDigits();
        if (digits.size() > MAX_DIGITS) return false;
        // A number belongs to the time if a colon follows it or came just before it. In "3/5/2021
        // 2:07" the colon after the 2 opens the time, and taking it makes 07 the minutes; the
        // three numbers before went to the date.
        const bool opensTime = m_time.empty() && m_rest.starts_with(':');
        if (!opensTime && !m_expectsTime) {
            m_date.push_back(ToInt(digits));
            // The count of digits marks the year, not the value, so "0021" is a full year and "21"
            // a short one.
            if (digits.size() >= 3 && m_yearPlace < 0) m_yearPlace = int(m_date.size()) - 1;
            return m_date.size() <= 3;
        }
        m_time.push_back(ToInt(digits));
        // The colon is taken only while a part is still to come. One after the seconds stays in
        // the text and makes the reading fail.
        m_expectsTime = m_time.size() < 3 && Take(":");
        if (m_time.size() == 3 && (Take(".") || Take(","))) return ReadFraction();
        return true;
    }

    bool ReadFraction() {
        std::string digits(TakeDigits());
        if (digits.empty()) return false;
        // Seven digits are whole ticks of 100 ns: "5" is filled up to 5000000, half a second, and
        // further digits are cut off.
        digits.resize(7, '0');
        m_fraction = ToInt(digits);
        return true;
    }

    bool ReadOffset() {
        const int sign = m_rest.front() == '-' ? -1 : 1;
        m_rest.remove_prefix(1);
        const std::string_view digits = TakeDigits();
        if (digits.empty() || digits.size() > 4) return false;
        int hours = ToInt(digits), minutes = 0;
        // Three or four digits hold hours and minutes together: "+0530" is read as 530, which
        // gives 5 and 30, so 330 minutes. "+5:30" and "+05" take the other way.
        if (digits.size() > 2) {
            minutes = hours % 100;
            hours /= 100;
        } else if (Take(":")) {
            const std::string_view more = TakeDigits();
            if (more.size() != 2) return false;
            minutes = ToInt(more);
        }
        // No time zone is further ahead than 14 hours.
        if (hours > 14 || minutes > 59) return false;
        m_offsetMinutes = sign * (hours * 60 + minutes);
        return true;
    }

    bool SkipSign() {
        m_rest.remove_prefix(1);
        return true;
    }

    bool ReadWord() {
        // These words are compared whole, as UTF-8 bytes, before the loop below, which knows only
        // the letters A to Z.
        for (const char* morning : {"上午", "午前", "오전"}) {
            if (Take(morning)) return SetDayHalf(false);
        }
        for (const char* evening : {"下午", "午後", "오후"}) {
            if (Take(evening)) return SetDayHalf(true);
        }
        // The last two are spaces that phones put before "PM".
        for (const char* sign : {"年", "月", "日", "년", "월", "일", "\u00a0", "\u202f"}) {
            if (Take(sign)) return true;
        }
        const auto isLetter = [](char c) { return (c >= 'a' && c <= 'z') || (c >= 'A' && c <= 'Z'); };
        std::string word;
        // Points behind a letter are dropped and letters made small, so "P.M." is read as "pm".
        while (!m_rest.empty() && (isLetter(m_rest.front()) || (!word.empty() && m_rest.front() == '.'))) {
            if (m_rest.front() != '.') word += char(m_rest.front() | 0x20);
            m_rest.remove_prefix(1);
        }
        // The T between date and time in ISO 8601; without a number before it, it means nothing.
        if (word == "t") return !m_date.empty();
        if (word == "am" || word == "pm") return SetDayHalf(word == "pm");
        if (word == "z" || word == "gmt" || word == "utc") {
            // An offset that follows replaces this zero: "14:07 GMT+2" ends with 120 minutes.
            m_offsetMinutes = 0;
            return true;
        }
        return word.size() >= 3 && (ReadMonthName(word) || IsDayName(word));
    }

    bool SetDayHalf(bool isAfternoon) {
        m_isAfternoon = isAfternoon;
        return true;
    }

    bool ReadMonthName(std::string_view word) {
        constexpr std::string_view MONTHS = "janfebmaraprmayjunjulaugsepoctnovdec";
        const size_t place = MONTHS.find(word.substr(0, 3));
        // Only a find at a multiple of 3 is a month: "sep" at 24 gives 9, while "anf" at 1 lies
        // across two names. Longer forms such as "sept" pass, as just three letters count.
        if (place == std::string_view::npos || place % 3 != 0) return false;
        m_namedMonth = int(place / 3) + 1;
        return true;
    }

    static bool IsDayName(std::string_view word) {
        constexpr std::string_view DAYS = "sunmontuewedthufrisat";
        const size_t place = DAYS.find(word.substr(0, 3));
        return place != std::string_view::npos && place % 3 == 0;
    }

    // Which number is the day is told by the year's place, then by what can't be a month, then by the habit
    // of the device's language.
    std::optional<DateTime> ReadDay() const {
        // A month in words leaves two numbers. The year is the second one, as in "5 Mar 2021" and
        // "Mar 5 2021", unless the first one is long, as in "2021 Mar 5".
        if (m_namedMonth) {
            if (m_date.size() != 2) return std::nullopt;
            return m_yearPlace == 0 ? MakeDay(m_date[0], m_namedMonth, m_date[1])
                                    : MakeDay(m_date[1], m_namedMonth, m_date[0]);
        }
        if (m_date.size() != 3) return std::nullopt;
        if (m_yearPlace == 0) return MakeDay(m_date[0], m_date[1], m_date[2]);
        if (m_yearPlace == 1) return std::nullopt;
        // "25/3/2021" can only start with the day and "3/25/2021" only with the month. "3/5/2021"
        // could be either: it is 5 March where the pattern is "M/d/y" and 3 May where it is
        // "d.M.y".
        bool isDayFirst = m_date[0] > 12;
        if (m_date[0] <= 12 && m_date[1] <= 12) {
            const std::string pattern = FiguresPattern(CultureUtil::GetDeviceCulture());
            isDayFirst = pattern.find('d') < pattern.find('M');
        }
        return isDayFirst ? MakeDay(m_date[2], m_date[1], m_date[0])
                          : MakeDay(m_date[2], m_date[0], m_date[1]);
    }

    std::optional<DateTime> MakeDay(int year, int month, int day) const {
        const bool isShortYear = m_yearPlace < 0;
        // Two digits stand for 1950 to 2049: 49 becomes 2049 and 50 becomes 1950.
        if (isShortYear) year += year < 50 ? 2000 : 1900;
        const DateTime made(year, month, day);
        // The constructor reports a day that doesn't exist by giving the minimum date, so that
        // result is a failure unless the text really named the first day of the year 1.
        if (made == DateTime() && (year != 1 || month != 1 || day != 1)) return std::nullopt;
        return made;
    }

    std::optional<DateTime> Result() {
        const std::optional<DateTime> day = ReadDay();
        // An open expectation means that the text broke off after a colon, as in "14:".
        if (!day || m_expectsTime) return std::nullopt;
        // Parts that the text left out become 0, so a date alone means midnight.
        m_time.resize(3);
        auto [hour, minute, second] = std::tuple(m_time[0], m_time[1], m_time[2]);
        if (m_isAfternoon) {
            if (hour > 12) return std::nullopt;
            // 12 AM becomes 0 and 12 PM stays 12, while 2 PM becomes 14. An hour above 12
            // contradicts the word and was refused above.
            hour = hour % 12 + (*m_isAfternoon ? 12 : 0);
        }
        if (hour > 23 || minute > 59 || second > 59) return std::nullopt;
        const DateTime read =
            *day + TimeSpan(hour * TimeSpan::TICKS_PER_HOUR + minute * TimeSpan::TICKS_PER_MINUTE +
                            second * TimeSpan::TICKS_PER_SECOND + m_fraction);
        if (!m_offsetMinutes) return read;
        // Taking the offset away gives universal time: 14:07 at +02:00 is 12:07. From there it
        // goes to the device's zone.
        return (read - TimeSpan(*m_offsetMinutes * TimeSpan::TICKS_PER_MINUTE))
            .WithKind(DateTimeKind::Utc)
            .ToLocalTime();
    }

    std::string_view m_rest;
    // The date's numbers in the order of the text; ReadDay() sorts out which is which.
    std::vector<int> m_date;
    std::vector<int> m_time;
    bool m_expectsTime = false;
    // The index in m_date of the first number with three or more digits, or -1 if all are short.
    int m_yearPlace = -1;
    int m_namedMonth = 0;
    int m_fraction = 0;
    // Without a value, the text named no zone and the result isn't converted; 0 is universal time.
    std::optional<int> m_offsetMinutes;
    std::optional<bool> m_isAfternoon;
};

}  // namespace

TimeSpan TimeSpan::FromTicks(double ticks) {
    // Just below the largest int64_t, since llround has no defined result for what doesn't fit.
    // NaN is sorted out first because clamp would let it through.
    constexpr double LIMIT = 9.2e18;
    return std::isnan(ticks) ? TimeSpan() : TimeSpan(std::llround(std::clamp(ticks, -LIMIT, LIMIT)));
}

// Clamping here keeps the ticks of sums and stored numbers within the range that the calendar
// functions count on.
DateTime::DateTime(int64_t ticks, DateTimeKind kind)
    : m_ticks(std::clamp(ticks, int64_t(0), MAX_TICKS)), m_kind(kind) {}

DateTime::DateTime(int year, int month, int day, DateTimeKind kind) : m_kind(kind) {
    // Negative values must go before the conversion to unsigned. ok() then refuses days such as 30
    // February, and the ticks stay 0.
    if (year < 1 || year > 9999 || month < 1 || day < 1) return;
    const std::chrono::year_month_day date{std::chrono::year(year), std::chrono::month(unsigned(month)),
                                           std::chrono::day(unsigned(day))};
    if (!date.ok()) return;
    const int days = std::chrono::sys_days(date).time_since_epoch().count() + DAYS_BEFORE_UNIX_EPOCH;
    m_ticks = days * TimeSpan::TICKS_PER_DAY;
}

DateTime::DateTime(int year, int month, int day, int hour, int minute, int second, DateTimeKind kind)
    : DateTime(year, month, day, kind) {
    const bool exists = hour >= 0 && hour < 24 && minute >= 0 && minute < 60 && second >= 0 && second < 60;
    m_ticks = exists ? m_ticks + (hour * 3600 + minute * 60 + second) * TimeSpan::TICKS_PER_SECOND : 0;
}

DateTime DateTime::UtcNow() { return DateTime(engine::Device::Current().UtcTicks(), DateTimeKind::Utc); }
DateTime DateTime::Now() { return UtcNow().ToLocalTime(); }

std::optional<DateTime> DateTime::TryParse(std::string_view text) { return DateReader(text).Read(); }

DateTime DateTime::FromBinary(int64_t binary) {
    // Shifted without a sign, because the kind Local sets the highest bit and makes the stored
    // number negative. Both 2 and 3 are read as local below.
    const auto kind = uint64_t(binary) >> KIND_SHIFT;
    const auto ticks = int64_t(uint64_t(binary) & TICKS_MASK);
    if (kind < 2) return DateTime(ticks, DateTimeKind(kind));
    // Near the start of time, the universal time of a local one may lie before it.
    const bool isBeforeStart = ticks > MAX_TICKS + TimeSpan::TICKS_PER_DAY;
    return DateTime(isBeforeStart ? 0 : ticks, DateTimeKind::Utc).ToLocalTime();
}

// A local time is stored as its universal time, so it keeps its moment rather than its clock
// reading: written as 14:00 at two hours ahead, it is read as 12:00 on a device without an offset.
int64_t DateTime::ToBinary() const {
    const int64_t ticks = m_kind == DateTimeKind::Local ? m_ticks - ZoneOffsetTicks(m_ticks, true) : m_ticks;
    // Near the year 1 the universal ticks can be negative. The mask turns them into numbers far
    // above MAX_TICKS, by which FromBinary() knows them.
    return int64_t((uint64_t(ticks) & TICKS_MASK) | (uint64_t(m_kind) << KIND_SHIFT));
}

int DateTime::Year() const { return int(CalendarDay(m_ticks).year()); }
int DateTime::Month() const { return int(unsigned(CalendarDay(m_ticks).month())); }
int DateTime::Day() const { return int(unsigned(CalendarDay(m_ticks).day())); }

// The first of January of the year 1 was a Monday.
DayOfWeek DateTime::DayOfWeek() const { return game::DayOfWeek((m_ticks / TimeSpan::TICKS_PER_DAY + 1) % 7); }

DateTime DateTime::AddMonths(int months) const {
    const auto day = CalendarDay(m_ticks);
    // 120,000 months are 10,000 years, enough to leave the range from any date, yet few enough
    // that neither the year nor the ticks overflow. The constructor then clamps the result.
    auto moved = day + std::chrono::months(std::clamp(months, -120'000, 120'000));
    // Adding months keeps the day's number, so 31 January plus one month is first 31 February, and
    // then becomes the last day of February.
    if (!moved.ok()) moved = moved.year() / moved.month() / std::chrono::last;
    const int days = std::chrono::sys_days(moved).time_since_epoch().count() + DAYS_BEFORE_UNIX_EPOCH;
    return DateTime(days * TimeSpan::TICKS_PER_DAY + TimeOfDay().Ticks(), m_kind);
}

DateTime DateTime::ToUniversalTime() const {
    if (m_kind == DateTimeKind::Utc) return *this;
    return DateTime(m_ticks - ZoneOffsetTicks(m_ticks, true), DateTimeKind::Utc);
}

DateTime DateTime::ToLocalTime() const {
    if (m_kind == DateTimeKind::Local) return *this;
    return DateTime(m_ticks + ZoneOffsetTicks(m_ticks, false), DateTimeKind::Local);
}

DateTime operator+(DateTime date, TimeSpan span) {
    // Limiting the span first keeps the sum within int64_t; the constructor then limits the sum to
    // the valid range.
    const int64_t ticks = std::clamp(span.Ticks(), -DateTime::MAX_TICKS, DateTime::MAX_TICKS);
    return DateTime(date.m_ticks + ticks, date.m_kind);
}

// One run of the same letter: "yyyy" is a year of four digits, "MMM" a short month.
static std::string WritePart(const DateTime& date, char letter, size_t length, const std::string& culture) {
    const auto number = [](int value, size_t digits) { return fmt::format("{:0{}}", value, digits); };
    const size_t twoDigits = std::min<size_t>(length, 2);
    switch (letter) {
        case 'y':
            // "y" and "yy" leave out the century: 2005 is "5" and "05". From three letters on, the
            // whole year is written.
            return length <= 2 ? number(date.Year() % 100, length) : number(date.Year(), length);
        case 'M':
            if (length <= 2) return number(date.Month(), length);
            return NameOf(length == 3 ? Names::ShortMonths : Names::Months, date.Month() - 1, culture);
        case 'd':
            if (length <= 2) return number(date.Day(), length);
            // DayOfWeek counts from Sunday as 0, ICU's list from Sunday as 1.
            return NameOf(length == 3 ? Names::ShortDays : Names::Days, int(date.DayOfWeek()) + 1, culture);
        case 'H':
            return number(date.Hour(), twoDigits);
        case 'h':
            // Maps 0 to 12, 12 to 12 and 13 to 1.
            return number((date.Hour() + 11) % 12 + 1, twoDigits);
        case 'm':
            return number(date.Minute(), twoDigits);
        case 's':
            return number(date.Second(), twoDigits);
        case 'f':
            // The fraction is cut, not rounded: 0.1239999 seconds with "fff" gives "123". More
            // than seven letters still give seven digits.
            return fmt::format("{:07}", date.Ticks() % TimeSpan::TICKS_PER_SECOND).substr(0, length);
        case 't':
            return std::string(NameOf(Names::DayHalves, date.Hour() / 12, culture));
        default:
            // Anything else is copied as it stands. That also holds for the bytes of signs such as
            // "年", none of which equals a pattern letter.
            return std::string(length, letter);
    }
}

std::string DateTime::ToString(std::string_view pattern, const std::string& culture) const {
    std::string text;
    for (size_t i = 0; i < pattern.size();) {
        // Splits "yyyy-MM-dd" into "yyyy", "-", "MM", "-" and "dd". The last run has no end to
        // find, so the pattern's size limits it.
        const size_t length = std::min(pattern.find_first_not_of(pattern[i], i), pattern.size()) - i;
        text += WritePart(*this, pattern[i], length, culture);
        i += length;
    }
    return text;
}

std::string DateTime::ToShortDateString() const {
    // All who read traditional Chinese go by the culture of Hong Kong, and their dates are read in its order.
    // But the game's words are Taiwan's, where the year comes first.
    const std::string culture = CultureUtil::GetShownCulture();
    std::string pattern = FiguresPattern(culture == "zh-HK" ? "zh-TW" : culture);
    if (const size_t year = pattern.find('y');
        pattern.find("yy") == std::string::npos && year != std::string::npos) {
        // A single "y" would lose the century in WritePart(), so "M/d/y" becomes "M/d/yyyy". A
        // pattern that has "yy" keeps its short year.
        pattern.replace(year, 1, "yyyy");
    }
    return ToString(pattern);
}

}  // namespace game
