/*
 * Draws whole and real numbers from one seeded engine, so every roll moves on the sequence that
 * the next one uses.
 */
#include "engine/base/dice.h"

#include <algorithm>
#include <cmath>
#include <limits>

namespace engine {

int32_t RandomDice::Int(int32_t from, int32_t to) {
    // The distribution includes both its ends and needs them in order: from 1 to 4 it is given 1
    // and 3.
    if (to <= from) return from;
    return std::uniform_int_distribution<int32_t>(from, to - 1)(m_engine);
}

float RandomDice::Real(float from, float to) {
    if (!(from < to)) return from;
    // The distribution leaves out its upper end, so that end moves up by one float, and the
    // minimum brings an overshoot back to `to`.
    const float above = std::nextafter(to, std::numeric_limits<float>::infinity());
    return std::min(std::uniform_real_distribution<float>(from, above)(m_engine), to);
}

double RandomDice::Unit() { return std::uniform_real_distribution<double>(0.0, 1.0)(m_engine); }

}  // namespace engine
