#include "app/number_format.h"

#include <algorithm>
#include <array>
#include <charconv>
#include <cmath>
#include <limits>

namespace game {
namespace {

constexpr int MAX_DIGITS = 20;
constexpr int MAX_DECIMALS = 99;

// A number as its decimal digits: 0.d1d2d3… times ten to the power of `point`. No digits stand for zero.
struct Decimal {
    std::array<char, MAX_DIGITS> digits{};
    int count = 0;
    int point = 0;
    bool isNegative = false;

    static Decimal Of(double value, int significantDigits) {
        Decimal made;
        made.isNegative = value < 0;
        std::array<char, 40> text;  // "d.ddde+NNN"
        const auto end = std::to_chars(text.data(), text.data() + text.size(), std::abs(value),
                                       std::chars_format::scientific, significantDigits - 1)
                             .ptr;
        made.digits[0] = text[0];
        std::copy_n(text.data() + 2, significantDigits - 1, made.digits.data() + 1);
        made.count = significantDigits;
        const char* exponent = text.data() + significantDigits + 2;
        std::from_chars(exponent + (*exponent == '+'), end, made.point);
        ++made.point;
        made.DropZeros();
        return made;
    }

    static Decimal Of(int64_t value) {
        Decimal made;
        made.isNegative = value < 0;
        const uint64_t size = value < 0 ? 0 - uint64_t(value) : uint64_t(value);
        const auto end = std::to_chars(made.digits.data(), made.digits.data() + MAX_DIGITS, size).ptr;
        made.count = made.point = int(end - made.digits.data());
        made.DropZeros();
        return made;
    }

    // Halves go away from zero.
    void RoundTo(int decimals) {
        const int kept = point + decimals;
        if (kept >= count) return;
        const bool isUp = kept >= 0 && digits[size_t(kept)] >= '5';
        count = std::max(kept, 0);
        if (isUp) {
            while (count > 0 && digits[size_t(count) - 1] == '9') --count;
            if (count > 0) {
                ++digits[size_t(count) - 1];
            } else {
                digits[0] = '1';
                count = 1;
                ++point;
            }
        }
        DropZeros();
    }

    char DigitAt(int place) const { return place >= 0 && place < count ? digits[size_t(place)] : '0'; }

  private:
    void DropZeros() {
        while (count > 0 && digits[size_t(count) - 1] == '0') --count;
        if (count == 0) {
            point = 0;
            isNegative = false;
        }
    }
};

void AppendWhole(std::string& text, const Decimal& number, int minDigits, bool isGrouped) {
    const int length = std::max({number.point, minDigits, 1});
    for (int left = length; left > 0; --left) {
        text += left > number.point ? '0' : number.DigitAt(number.point - left);
        if (isGrouped && left > 1 && left % 3 == 1) text += ',';
    }
}

std::string Write(Decimal number, int decimals, bool isGrouped) {
    number.RoundTo(decimals);
    std::string text;
    if (number.isNegative) text += '-';
    AppendWhole(text, number, 1, isGrouped);
    if (decimals > 0) text += '.';
    for (int place = 0; place < decimals; ++place) text += number.DigitAt(number.point + place);
    return text;
}

std::string WriteShort(const Decimal& number, int significantDigits) {
    if (number.point >= -4 && number.point <= significantDigits) {
        return Write(number, std::max(number.count - number.point, 0), false);
    }
    std::string text = number.isNegative ? "-" : "";
    text += number.DigitAt(0);
    if (number.count > 1) text += '.';
    text.append(number.digits.data() + 1, size_t(number.count) - 1);
    const int exponent = number.point - 1;
    text += exponent < 0 ? "E-" : "E+";
    if (std::abs(exponent) < 10) text += '0';
    return text + std::to_string(std::abs(exponent));
}

// The letter in upper case and the number behind it, -1 for none.
struct Pattern {
    char letter = 0;
    int precision = -1;
};

std::optional<Pattern> Parse(std::string_view format) {
    Pattern pattern;
    if (format.empty()) return pattern;
    pattern.letter = char(format.front() & ~0x20);
    format.remove_prefix(1);
    if (std::string_view("FNPDG").find(pattern.letter) == std::string_view::npos) return std::nullopt;
    if (format.empty()) return pattern;
    const auto [end, error] =
        std::from_chars(format.data(), format.data() + format.size(), pattern.precision);
    const bool isNumber = error == std::errc() && end == format.data() + format.size();
    if (!isNumber || pattern.precision < 0 || pattern.precision > MAX_DECIMALS) return std::nullopt;
    return pattern;
}

std::optional<std::string> Format(Decimal number, int significantDigits, std::string_view format) {
    const auto pattern = Parse(format);
    if (!pattern) return std::nullopt;
    const int decimals = pattern->precision < 0 ? 2 : pattern->precision;
    switch (pattern->letter) {
        case 'F':
            return Write(number, decimals, false);
        case 'N':
            return Write(number, decimals, true);
        case 'P':
            number.point += number.count > 0 ? 2 : 0;
            return Write(number, decimals, true) + "%";
        case 'D': {
            number.RoundTo(0);
            std::string text = number.isNegative ? "-" : "";
            AppendWhole(text, number, pattern->precision, false);
            return text;
        }
        default:
            return WriteShort(number, significantDigits);
    }
}

template <class Real>
std::optional<std::string> FormatReal(Real value, std::string_view format) {
    constexpr int SIGNIFICANT_DIGITS = std::numeric_limits<Real>::digits10 + (sizeof(Real) == 4 ? 1 : 0);
    if (std::isfinite(value))
        return Format(Decimal::Of(value, SIGNIFICANT_DIGITS), SIGNIFICANT_DIGITS, format);
    if (!Parse(format)) return std::nullopt;
    return std::isnan(value) ? "NaN" : value > 0 ? "Infinity" : "-Infinity";
}

}  // namespace

std::optional<std::string> FormatNumber(double value, std::string_view format) {
    return FormatReal(value, format);
}
std::optional<std::string> FormatNumber(float value, std::string_view format) {
    return FormatReal(value, format);
}

std::optional<std::string> FormatNumber(int64_t value, std::string_view format) {
    return Format(Decimal::Of(value), MAX_DIGITS, format);
}

}  // namespace game
