#include "engine/sound/limiter.h"

#include <algorithm>
#include <cmath>

namespace engine {

void Limiter::Apply(std::span<float> samples) {
    constexpr float HIGHEST = 0.98f;
    constexpr float DOWN = 1 / 200.0f, UP = 1 / 15'000.0f;  // a sample: 5 ms, and a third of a second
    m_levels.resize(samples.size() / 2);
    float level = 1;
    for (size_t i = m_levels.size(); i-- > 0;) {
        const float peak = std::max(std::abs(samples[2 * i]), std::abs(samples[2 * i + 1]));
        level = std::min(level + DOWN, peak > HIGHEST ? HIGHEST / peak : 1);
        m_levels[i] = level;
    }
    for (size_t i = 0; i < m_levels.size(); ++i) {
        m_level = std::min(m_level + UP, m_levels[i]);
        samples[2 * i] *= m_level;
        samples[2 * i + 1] *= m_level;
    }
}

}  // namespace engine
