#pragma once
#include <string>

#include "engine/base/device.h"

namespace engine {

// What the computer that the game runs on tells of its place and its player, for the facts of the device.

std::string FindTimeZone();
std::string FindLanguage();
// Sends nothing, so it may be asked every second.
Reachability FindReachability();

// How long the processor has worked for this thread, whatever else it was busy with.
double GetThreadSeconds();

}  // namespace engine
