#include "packer/table_cell.h"

#include <algorithm>

namespace packer {

std::vector<CellEntry> ReadEntries(std::string_view cell) {
    std::vector<CellEntry> entries;
    for (size_t begin = 0; begin <= cell.size();) {
        const size_t end = std::min(cell.find('|', begin), cell.size());
        std::string_view value = cell.substr(begin, end - begin);
        int32_t key = int32_t(entries.size());
        const size_t equals = value.find('=');
        if (equals != std::string_view::npos && ReadNumber(value.substr(0, equals), key))
            value.remove_prefix(equals + 1);
        entries.push_back({key, std::string(value)});
        begin = end + 1;
    }
    return entries;
}

}  // namespace packer
