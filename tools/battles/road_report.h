#pragma once
#include <cstdint>

namespace battles {

// How a player walks. Three times a day he plays.
struct Walker {
    int32_t steps = 8000;    // a day, on average
    bool isUneven = false;   // some days three times as much as on others
    int32_t pauseFrom = 0;   // for five days he neither walks nor plays; 0 for never
    int32_t GetSteps(int32_t day) const;
    bool IsAway(int32_t day) const;
};

// Lets a new player walk and play, and prints how far he has come: for each stage the day, his heroes' levels,
// and how often such a team wins; for each boss, too, how often a team a third weaker does. The last lines name
// the days on which a door opened, and the walls: more than two days without a new stage.
void ReportRoad(int32_t days, const Walker& walker, uint64_t seed);

}  // namespace battles
