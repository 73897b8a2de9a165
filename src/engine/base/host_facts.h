#pragma once
#include <string>

#include "engine/base/device.h"

namespace engine {

// What the computer that the game runs on tells of its place and its player, for the facts of the device.

std::string FindTimeZone();
std::string FindLanguage();
// Sends nothing, so it may be asked every second.
Reachability FindReachability();

// Keeps up to date what changes while a game runs: the network may be lost at any time, and players travel to
// other time zones.
class SurroundingsWatch {
  public:
    // To be called in every frame. It looks around once a second, and for the time zone once a minute.
    void Look(Device& device);

  private:
    double m_nextLook = 0, m_nextTimeZone = 0;  // by the device's uptime
};

// How long the processor has worked for this thread, whatever else it was busy with.
double GetThreadSeconds();

}  // namespace engine
