#pragma once
#include <charconv>
#include <cstdint>
#include <string>
#include <string_view>
#include <vector>

namespace packer {

// One value of a cell that holds a list or a map.
struct CellEntry {
    int32_t key = 0;
    std::string value;
};

// "10|20" gives the values their positions as keys, "7=20" names the key. A text may hold a = of its own
// behind anything but a number.
std::vector<CellEntry> ReadEntries(std::string_view cell);

// False unless the whole text is a number of that type.
template <class Number>
bool ReadNumber(std::string_view text, Number& number) {
    const char* end = text.data() + text.size();
    const auto [stop, error] = std::from_chars(text.data(), end, number);
    return error == std::errc() && stop == end && !text.empty();
}

}  // namespace packer
