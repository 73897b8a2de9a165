#include "packer/table_cell.h"

#include "engine/base/text_values.h"

namespace packer {

std::vector<CellEntry> ReadEntries(std::string_view cell) {
    std::vector<CellEntry> entries;
    for (std::string_view value : engine::Split(cell, '|')) {
        const size_t equals = value.find('=');
        std::optional<int32_t> key;
        if (equals != std::string_view::npos) key = engine::ReadNumber<int>(value.substr(0, equals));
        if (key) value.remove_prefix(equals + 1);
        entries.push_back({key.value_or(int32_t(entries.size())), std::string(value)});
    }
    return entries;
}

}  // namespace packer
