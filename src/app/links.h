#pragma once
#include <string_view>

namespace game {

// Opens a page of the web whose address is a setting, such as "links.store". Without an address nothing
// happens.
void OpenLink(std::string_view setting);

}  // namespace game
