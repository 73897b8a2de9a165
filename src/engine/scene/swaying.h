#pragma once
#include <cstdint>

namespace engine {

class Scene;

// What changes while it lives only goes to and fro, as breath, flags and beckoning hands do. Fewer frames
// show that as well, and spare the battery.
class Swaying {
  public:
    explicit Swaying(bool isSwaying = true);
    Swaying(const Swaying&) = delete;
    ~Swaying();

    // Grows with every change of the scene that was more than that.
    static uint64_t CountMoves(const Scene& scene);

  private:
    const bool m_isOutermost;
    uint64_t m_changesBefore = 0;
};

}  // namespace engine
