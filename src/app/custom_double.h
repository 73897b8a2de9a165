#pragma once
#include <cmath>
#include <compare>
#include <concepts>
#include <cstdint>
#include <functional>
#include <limits>
#include <string>
#include <string_view>

namespace game {

// Suffixes of the compact text, one for each power of 1000. From AA on, two letters count up to DZ.
enum class CustomUnits : int32_t { None, K, M, B, T, AA, DZ = 108 };

std::string ToNameString(CustomUnits unit);

template <class T>
concept PlainNumber = std::is_arithmetic_v<T> && !std::same_as<T, bool>;

// The number type of every amount in the game: balances, prices, steps, health, power. It calculates like the
// double inside. Turned into an integer, a half goes to the even neighbour, and what doesn't fit becomes the
// nearest number that does.
class CustomDouble {
  public:
    constexpr CustomDouble() = default;
    template <PlainNumber T>
    constexpr CustomDouble(T value) : m_value(double(value)) {}

    template <PlainNumber T>
    operator T() const {
        if constexpr (std::floating_point<T>)
            return T(m_value);
        else
            return ToInteger<T>();
    }

    // Two amounts that are no number are equal here, unlike with ==.
    bool Equals(CustomDouble other) const {
        return m_value == other.m_value || (std::isnan(m_value) && std::isnan(other.m_value));
    }
    // 1 when this is the greater one, -1 when it is the smaller one, else 0.
    int CompareTo(CustomDouble other) const { return int(*this > other) - int(*this < other); }

    // The short text that players see: "999", "1.23K", "12M". Amounts up to 1000 and negative ones have no
    // unit.
    std::string ToString() const;
    // The number itself in a format of FormatNumber, such as "N0".
    std::string ToStringFormat(std::string_view format) const;
    // The scaled number within a format such as "{0:F2}", then the unit; autoPickDecimals drops idle zeros.
    std::string ToString(std::string_view format, bool autoPickDecimals) const;

    CustomDouble& operator+=(CustomDouble other) { return *this = *this + other; }
    CustomDouble& operator-=(CustomDouble other) { return *this = *this - other; }
    CustomDouble& operator*=(CustomDouble other) { return *this = *this * other; }
    CustomDouble& operator/=(CustomDouble other) { return *this = *this / other; }

    friend CustomDouble operator-(CustomDouble a) { return -a.m_value; }
    friend CustomDouble operator+(CustomDouble a, CustomDouble b) { return a.m_value + b.m_value; }
    friend CustomDouble operator-(CustomDouble a, CustomDouble b) { return a.m_value - b.m_value; }
    friend CustomDouble operator*(CustomDouble a, CustomDouble b) { return a.m_value * b.m_value; }
    friend CustomDouble operator/(CustomDouble a, CustomDouble b) { return a.m_value / b.m_value; }
    friend bool operator==(CustomDouble a, CustomDouble b) { return a.m_value == b.m_value; }
    friend std::partial_ordering operator<=>(CustomDouble a, CustomDouble b) {
        return a.m_value <=> b.m_value;
    }

    // The same with a plain number on either side, which would be ambiguous otherwise.
    template <PlainNumber T>
    friend CustomDouble operator+(CustomDouble a, T b) {
        return a + CustomDouble(b);
    }
    template <PlainNumber T>
    friend CustomDouble operator+(T a, CustomDouble b) {
        return CustomDouble(a) + b;
    }
    template <PlainNumber T>
    friend CustomDouble operator-(CustomDouble a, T b) {
        return a - CustomDouble(b);
    }
    template <PlainNumber T>
    friend CustomDouble operator-(T a, CustomDouble b) {
        return CustomDouble(a) - b;
    }
    template <PlainNumber T>
    friend CustomDouble operator*(CustomDouble a, T b) {
        return a * CustomDouble(b);
    }
    template <PlainNumber T>
    friend CustomDouble operator*(T a, CustomDouble b) {
        return CustomDouble(a) * b;
    }
    template <PlainNumber T>
    friend CustomDouble operator/(CustomDouble a, T b) {
        return a / CustomDouble(b);
    }
    template <PlainNumber T>
    friend CustomDouble operator/(T a, CustomDouble b) {
        return CustomDouble(a) / b;
    }
    template <PlainNumber T>
    friend bool operator==(CustomDouble a, T b) {
        return a == CustomDouble(b);
    }
    template <PlainNumber T>
    friend std::partial_ordering operator<=>(CustomDouble a, T b) {
        return a <=> CustomDouble(b);
    }

  private:
    template <std::integral T>
    T ToInteger() const {
        // Both ends as doubles: the lower one is exact, the upper one is the first that doesn't fit.
        constexpr double LOWEST = double(std::numeric_limits<T>::min());
        constexpr double BEYOND = 2.0 * double(std::numeric_limits<T>::max() / 2 + 1);
        const double rounded = std::nearbyint(m_value);
        if (std::isnan(rounded)) return 0;
        if (rounded < LOWEST) return std::numeric_limits<T>::min();
        return rounded >= BEYOND ? std::numeric_limits<T>::max() : T(rounded);
    }

    double m_value = 0;
};

}  // namespace game

template <>
struct std::hash<game::CustomDouble> {
    size_t operator()(game::CustomDouble amount) const { return std::hash<double>()(double(amount)); }
};
