#pragma once
#include <string>

namespace game {

// Opens a page, or shows any other template alone on the screen. False when there is no such template.
bool ShowTemplate(const std::string& name);

}  // namespace game
