#pragma once
#include <cstddef>
#include <string_view>

namespace game {

// Lets a map find its texts in any mix of upper and lower case, in every alphabet:
//   std::unordered_map<std::string, int, StringComparerIgnoreCase, StringComparerIgnoreCase>
struct StringComparerIgnoreCase {
    static bool Equals(std::string_view x, std::string_view y);
    static size_t GetHashCode(std::string_view obj);

    bool operator()(std::string_view x, std::string_view y) const { return Equals(x, y); }
    size_t operator()(std::string_view obj) const { return GetHashCode(obj); }
};

}  // namespace game
