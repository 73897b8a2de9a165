#pragma once
#include <cstdint>

namespace engine {

class Scene;

// Says when the next frame is due, also where no display holds frames back. Nobody sees more than sixty a
// second, and while something only sways, those of a film do, or half of them where frames are dear because
// no graphics card fills the pixels: a game about walking must not eat the battery.
class FramePace {
  public:
    static constexpr double QUICK = 1.0 / 60, CALM = 1.0 / 24, CALMEST = 1.0 / 12;

    // To be asked once in each frame, with the moment in which it began, and what the one before has cost:
    // seconds of the processor.
    double GetNextFrame(const Scene& scene, double begin, double cost);

  private:
    uint64_t m_moves = 0;
    double m_lastChange = 0;
    double m_quickUntil = 0;
    double m_cost = 0;  // of a frame, on average of the last ones
};

}  // namespace engine
