#pragma once
#include <array>
#include <cstdint>
#include <string_view>
#include <utility>

namespace game {

// The values of an enumeration whose names are looked up, from the first up to, but without, the last.
// Specialise it for an enumeration with other values.
template <class E>
struct EnumRange {
    static constexpr int32_t FROM = 0;
    static constexpr int32_t TO = 64;
};

namespace detail {

// The compiler spells a value as "[Value = game::VolumeType::Low]" or, without a name, "[Value =
// (game::…)5]".
template <auto Value>
constexpr std::string_view NameOf() {
    std::string_view text = __PRETTY_FUNCTION__;
    text = text.substr(text.find("Value = ") + 8);
    if (text.front() == '(') return {};
    text.remove_suffix(1);
    return text.substr(text.rfind(':') + 1);
}

template <class E, int32_t... Offsets>
constexpr auto NamesOf(std::integer_sequence<int32_t, Offsets...>) {
    return std::array<std::string_view, sizeof...(Offsets)>{
        NameOf<static_cast<E>(EnumRange<E>::FROM + Offsets)>()...};
}

template <class E>
constexpr auto NAMES =
    NamesOf<E>(std::make_integer_sequence<int32_t, EnumRange<E>::TO - EnumRange<E>::FROM>());

constexpr char ToLower(char c) { return c >= 'A' && c <= 'Z' ? char(c + ('a' - 'A')) : c; }

constexpr bool EqualNames(std::string_view a, std::string_view b, bool ignoreCase) {
    if (a.size() != b.size()) return false;
    for (size_t i = 0; i < a.size(); ++i) {
        if (ignoreCase ? ToLower(a[i]) != ToLower(b[i]) : a[i] != b[i]) return false;
    }
    return true;
}

}  // namespace detail

// Enumeration values as texts: several stored records keep a value by its declared name.
struct EnumExtension {
    // Empty when the value has no name.
    template <class E>
    static constexpr std::string_view ToNameString(E val) {
        const auto index = int64_t(val) - EnumRange<E>::FROM;
        return index >= 0 && index < int64_t(detail::NAMES<E>.size()) ? detail::NAMES<E>[size_t(index)]
                                                                      : std::string_view();
    }

    template <class E>
    static constexpr bool IsDefined(std::string_view value, bool ignoreCase) {
        return Find<E>(value, ignoreCase) >= 0;
    }

    // Accepts the declared names in any mix of upper and lower case, and nothing else: no numbers.
    template <class E>
    static constexpr bool TryParse(std::string_view valueToParse, E& returnValue) {
        const int32_t index = Find<E>(valueToParse, true);
        returnValue = index < 0 ? E{} : E(EnumRange<E>::FROM + index);
        return index >= 0;
    }

    template <class E>
    static constexpr E ToEnum(std::string_view value, E defaultValue) {
        E parsed{};
        return TryParse(value, parsed) ? parsed : defaultValue;
    }

  private:
    template <class E>
    static constexpr int32_t Find(std::string_view value, bool ignoreCase) {
        if (value.empty()) return -1;
        for (size_t i = 0; i < detail::NAMES<E>.size(); ++i) {
            if (detail::EqualNames(detail::NAMES<E>[i], value, ignoreCase)) return int32_t(i);
        }
        return -1;
    }
};

}  // namespace game
