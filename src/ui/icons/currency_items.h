#pragma once
#include "app/ordered_map.h"
#include "ui/icons/item_touch.h"

namespace engine {
class Node;
}

namespace game {

// The row of currencies in a message box: an icon with its amount for each one, as children "icon_0",
// "icon_1" and so on. Where they stand is up to the row's own layout. `touch` says what holding one does.
void UpdateCurrencyItems(engine::Node& row, const OrderedMap<int32_t, CustomDouble>& currencies,
                         const ItemTouch::Actions& touch);

}  // namespace game
