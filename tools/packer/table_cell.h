#pragma once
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

}  // namespace packer
