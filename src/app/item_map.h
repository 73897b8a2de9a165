#pragma once
#include <any>
#include <cstdint>
#include <string>
#include <string_view>
#include <type_traits>
#include <utility>
#include <vector>

namespace game {

// Named values of any kind, in the order in which they were added: what a message carries and what a page is
// opened with. Flags, enumerations and all kinds of numbers are read back as whichever of these the reader
// asks for; texts as std::string; anything else as exactly the type that was put in.
class ItemMap {
  public:
    // Stores or overwrites an item.
    template <class T>
    void Set(std::string_view key, T&& value) {
        using Value = std::remove_cvref_t<T>;
        if constexpr (std::is_integral_v<Value> || std::is_enum_v<Value>)
            Item(key) = int64_t(value);
        else if constexpr (IS_REAL<Value>)
            Item(key) = double(value);
        else if constexpr (std::is_convertible_v<T, std::string_view>)
            Item(key) = std::string(std::string_view(value));
        else
            Item(key) = std::forward<T>(value);
    }

    void Remove(std::string_view key);

    bool Has(std::string_view key) const { return Find(key) != nullptr; }

    // The item, or the type's empty value when there is none or it is of another kind.
    template <class T>
    T Get(std::string_view key) const {
        const std::any* item = Find(key);
        if (!item) return T{};
        if constexpr (std::is_integral_v<T> || std::is_enum_v<T> || IS_REAL<T>) {
            if (const auto* whole = std::any_cast<int64_t>(item)) return T(*whole);
            if (const auto* real = std::any_cast<double>(item)) return FromReal<T>(*real);
        }
        const T* value = std::any_cast<T>(item);
        return value ? *value : T{};
    }

  private:
    // Floating-point numbers and the value types that wrap one.
    template <class T>
    static constexpr bool IS_REAL =
        std::conjunction_v<std::is_trivially_copyable<T>, std::is_convertible<T, double>,
                           std::is_convertible<double, T>, std::negation<std::is_integral<T>>>;

    template <class T>
    static T FromReal(double real) {
        if constexpr (IS_REAL<T>)
            return T(real);
        else
            return real > -9e18 && real < 9e18 ? T(int64_t(real)) : T{};
    }

    const std::any* Find(std::string_view key) const;
    std::any& Item(std::string_view key);  // added when there is none

    std::vector<std::pair<std::string, std::any>> m_items;
};

}  // namespace game
