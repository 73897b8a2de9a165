#pragma once
#include <cstdint>

namespace battles {

// Lets a new player walk so many steps a day and play three times a day, and prints how far he has come: for
// each stage the day, his heroes' levels, and how often such a team wins; for each boss, too, how often a
// team a third weaker does.
void ReportRoad(int32_t days, int32_t steps, uint64_t seed);

}  // namespace battles
