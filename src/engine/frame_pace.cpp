#include "engine/frame_pace.h"

#include <utility>

#include "engine/scene/swaying.h"

namespace engine {
namespace {

// What has just moved will soon move on: a rolling list must not stutter between two fingers.
constexpr double SECONDS_TO_CALM_DOWN = 0.25;

}  // namespace

double FramePace::GetNextFrame(const Scene& scene, double begin) {
    const uint64_t before = std::exchange(m_moves, Swaying::CountMoves(scene));
    if (m_moves != before) m_quickUntil = begin + SECONDS_TO_CALM_DOWN;
    return begin + (begin < m_quickUntil ? QUICK : CALM);
}

}  // namespace engine
