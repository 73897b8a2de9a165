#include "app/count_down.h"

#include <fmt/format.h>

#include <algorithm>
#include <cmath>

#include "app/date_time.h"
#include "app/texts.h"

namespace game {
namespace {

// None are left once the end has passed.
TimeSpan RoundToSeconds(double seconds) {
    return TimeSpan::FromSeconds(std::max(0.0, std::floor(seconds + 0.5)));
}

}  // namespace

std::string Util::ToCountDownFormatString(double seconds) {
    const TimeSpan left = RoundToSeconds(seconds);
    return fmt::format("{:02}:{:02}:{:02}", left.Hours(), left.Minutes(), left.Seconds());
}

std::string Util::ToCountDownFormatStringWithDays(double seconds) {
    const TimeSpan left = RoundToSeconds(seconds);
    if (left.Days() < 1) return ToCountDownFormatString(seconds);
    return GetText("rpg.common.countdown.day", left.Days());
}

std::string Util::ToCountDownFormatStringWithUnit(double seconds, int count) {
    const TimeSpan left = RoundToSeconds(seconds);
    if (count == 0) count = left.Minutes() > 0 ? 2 : 1;
    const std::string h = GetText("unit.hour.abbr"), m = GetText("unit.minute.abbr");
    switch (count) {
        case 1:
            return fmt::format("{}{}", left.Hours(), h);
        case 2: {
            // A minute that has begun counts as a whole one, and sixty of them as an hour.
            const int minutes = left.Minutes() + (left.Seconds() > 0 ? 1 : 0);
            const int hours = left.Hours() + minutes / 60;
            return fmt::format("{}{}{}{}", hours, h, minutes % 60, m);
        }
        case 3:
            return fmt::format("{}{}{}{}{}{}", left.Hours(), h, left.Minutes(), m, left.Seconds(),
                               GetText("unit.second.abbr"));
        default:
            return {};
    }
}

}  // namespace game
