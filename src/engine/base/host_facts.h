#pragma once
#include <string>

#include "engine/base/device.h"

namespace engine {

// What the computer that the game runs on tells of its place and its player, for the facts of the device.

std::string FindTimeZone();
std::string FindLanguage();
// Sends nothing, so it may be asked every second.
Reachability FindReachability();

}  // namespace engine
