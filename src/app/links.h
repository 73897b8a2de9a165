#pragma once
#include <string_view>

namespace game {

// Opens a page of the web whose address is a setting, such as "links.store". Where the settings name none,
// the player hears that it is still to come.
void OpenLink(std::string_view setting);

}  // namespace game
