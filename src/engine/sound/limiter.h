#pragma once
#include <span>
#include <vector>

namespace engine {

// Keeps several loud sounds together below what a speaker can give, where it would crackle: turns them down
// shortly before they are too loud, and slowly up again.
class Limiter {
  public:
    // Left and right take turns.
    void Apply(std::span<float> samples);

  private:
    float m_level = 1;
    std::vector<float> m_levels;  // kept, as the speaker mustn't wait for memory
};

}  // namespace engine
