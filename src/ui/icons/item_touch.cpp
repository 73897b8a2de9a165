/*
 * Keeps a table of touch actions by item type, filled by constructing ItemTouch objects.
 */
#include "ui/icons/item_touch.h"

#include <map>

namespace game {
namespace {

std::map<ItemTouch::Model::ItemType, ItemTouch::Actions>& GetAll() {
    // Created on first use, so static declarations in other files can register in whatever order
    // they run.
    static std::map<ItemTouch::Model::ItemType, ItemTouch::Actions> s_all;
    return s_all;
}

}  // namespace

// A later declaration for the same type replaces the earlier one.
ItemTouch::ItemTouch(Model::ItemType type, Actions actions) { GetAll()[type] = std::move(actions); }

const ItemTouch::Actions& ItemTouch::Find(Model::ItemType type) {
    static const Actions s_none;
    const auto found = GetAll().find(type);
    return found == GetAll().end() ? s_none : found->second;
}

}  // namespace game
