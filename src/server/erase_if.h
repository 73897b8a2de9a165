#pragma once
#include <algorithm>

namespace server {

// Removes the items of a record's list for which `isDone` says so; it may act on them.
template <class Items, class Condition>
void EraseIf(Items* items, Condition isDone) {
    items->erase(std::remove_if(items->begin(), items->end(), isDone), items->end());
}

}  // namespace server
