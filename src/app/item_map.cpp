/*
 * Looks items up by walking the list, which keeps their order; a new key goes to the end.
 */
#include "app/item_map.h"

namespace game {

void ItemMap::Remove(std::string_view key) {
    std::erase_if(m_items, [key](const auto& item) { return item.first == key; });
}

const std::any* ItemMap::Find(std::string_view key) const {
    for (const auto& [name, value] : m_items)
        if (name == key) return &value;
    return nullptr;
}

std::any& ItemMap::Item(std::string_view key) {
    if (const std::any* item = Find(key)) return const_cast<std::any&>(*item);
    // The reference holds only until the list changes, so assign at once.
    return m_items.emplace_back(key, std::any()).second;
}

}  // namespace game
