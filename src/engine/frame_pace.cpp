#include "engine/frame_pace.h"

#include <algorithm>
#include <utility>

#include "engine/scene/swaying.h"

namespace engine {
namespace {

// What moves will soon move on: a rolling list must not stutter between two fingers. What has only changed
// once, as the seconds of a clock do, doesn't move.
constexpr double SECONDS_TO_CALM_DOWN = 0.25;

}  // namespace

double FramePace::GetNextFrame(const Scene& scene, double begin, double cost) {
    constexpr double SHARE = 0.035, NEWEST = 0.2;  // of a core, at rest; of the last frame in the average
    m_cost += (cost - m_cost) * NEWEST;
    const uint64_t before = std::exchange(m_moves, Swaying::CountMoves(scene));
    if (m_moves != before) {
        const bool isMoving = begin - std::exchange(m_lastChange, begin) < SECONDS_TO_CALM_DOWN;
        m_quickUntil = begin + (isMoving ? SECONDS_TO_CALM_DOWN : QUICK);
    }
    return begin + (begin < m_quickUntil ? QUICK : std::clamp(m_cost / SHARE, CALM, CALMEST));
}

}  // namespace engine
