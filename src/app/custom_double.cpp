/*
 * Writes amounts as short text. The amount is divided by 1000 until it is small enough, the
 * divisions are counted, the scaled number is formatted and the count is turned into a suffix.
 * Only ToStringFormat skips the scaling and writes the whole number.
 */
#include "app/custom_double.h"

#include "app/number_format.h"
#include "app/string_custom_format.h"

namespace game {
namespace {

struct Scaled {
    double value;
    int unit = 0;
};

// Exactly 1000 isn't divided, so it reads "1000" and a million reads "1000K". Negative amounts and
// NaN fail the comparison at once and keep unit 0.
Scaled Scale(double value) {
    Scaled scaled{value};
    // An infinite amount never gets smaller: it stops at the last unit.
    while (scaled.value > 1000 && scaled.unit < int(CustomUnits::DZ)) {
        scaled.value /= 1000;
        ++scaled.unit;
    }
    return scaled;
}

std::string WithUnit(std::string text, int unit) {
    if (unit > 0) text += ToNameString(CustomUnits(unit));
    return text;
}

}  // namespace

std::string ToNameString(CustomUnits unit) {
    static constexpr const char* SINGLE[] = {"None", "K", "M", "B", "T"};
    const int value = int(unit);
    if (value < 0 || value > int(CustomUnits::DZ)) return {};
    if (value < int(CustomUnits::AA)) return SINGLE[value];
    // Counts in base 26 from AA: DZ is 103 places on, and 103 = 3 * 26 + 25 gives 'D' and 'Z'.
    const int place = value - int(CustomUnits::AA);
    return {char('A' + place / 26), char('A' + place % 26)};
}

std::string CustomDouble::ToString() const {
    const Scaled scaled = Scale(m_value);
    if (scaled.unit == 0) return *FormatNumber(scaled.value, "F0");
    std::string text = *FormatNumber(scaled.value, "F2");
    if (text.ends_with(".00")) text.resize(text.size() - 3);
    return WithUnit(std::move(text), scaled.unit);
}

std::string CustomDouble::ToStringFormat(std::string_view format) const {
    return FormatNumber(m_value, format).value_or(std::string(format));
}

std::string CustomDouble::ToString(std::string_view format, bool autoPickDecimals) const {
    const Scaled scaled = Scale(m_value);
    std::string text = StringCustomFormat::CustomFormat(format, scaled.value);
    const size_t point = text.find('.');
    // With a second point in the text, the number's own can't be told, so nothing is cut. "1.00"
    // becomes "1" and "1.50" becomes "1.5", but "1.05" stays.
    if (autoPickDecimals && point != std::string::npos && text.find('.', point + 1) == std::string::npos) {
        if (text.ends_with(".00"))
            text.resize(point);
        else if (point + 2 < text.size() && text[point + 2] == '0')
            text.erase(std::remove(text.begin() + long(point), text.end(), '0'), text.end());
    }
    return WithUnit(std::move(text), scaled.unit);
}

}  // namespace game
