#include "packer/table_cell.h"

#include <algorithm>

#include "engine/base/text_values.h"

namespace packer {

std::vector<CellEntry> ReadEntries(std::string_view cell) {
    std::vector<CellEntry> entries;
    for (size_t begin = 0; begin <= cell.size();) {
        const size_t end = std::min(cell.find('|', begin), cell.size());
        std::string_view value = cell.substr(begin, end - begin);
        const size_t equals = value.find('=');
        std::optional<int32_t> key;
        if (equals != std::string_view::npos) key = engine::ReadNumber<int>(value.substr(0, equals));
        if (key) value.remove_prefix(equals + 1);
        entries.push_back({key.value_or(int32_t(entries.size())), std::string(value)});
        begin = end + 1;
    }
    return entries;
}

}  // namespace packer
