#pragma once
#include <cstddef>
#include <cstdint>
#include <span>

namespace game {

// The rules' way to the device's dice, from any thread. No range includes its upper end, and an empty one
// gives its lower end.
class StaticRandom {
  public:
    static int32_t Next();
    static int32_t Next(int32_t max) { return Next(0, max); }
    static int32_t Next(int32_t min, int32_t max);
    static double Next(double min, double max);
    static double NextDouble();
    static void NextBytes(std::span<std::byte> buffer);
};

}  // namespace game
