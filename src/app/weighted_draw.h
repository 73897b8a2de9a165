#pragma once
#include <cstdint>
#include <span>

namespace game {

// Draws one of several things by their weights and tells its place, or -1 when there are none. The roll runs
// from 0 up to the sum of the weights; the first thing whose running total reaches it is drawn. So the first
// one has a slightly better chance, and one without any weight can be drawn by a roll of 0.
int DrawByWeight(std::span<const int32_t> weights);
int DrawByWeight(std::span<const double> weights);
// For draws in which the running total must be above the roll: exactly by weight, and -1 when all are 0.
int DrawByExactWeight(std::span<const int32_t> weights);
// Here the roll may also be the sum itself: then nothing is drawn.
int DrawByExactWeight(std::span<const double> weights);

}  // namespace game
