#pragma once
#include <string>
#include <vector>

#include "engine/figure/skeleton_data.h"

namespace packer {

// A part that moves, or one of a swarm: "sparks*8" are eight parts, sparks_1 to sparks_8, that share their
// rows.
struct Member {
    int bone = -1;
    int index = 0;
    int count = 1;
};

// The names of all parts that a row of rigs.csv builds.
std::vector<std::string> ListMembers(const std::string& part);

// Adds to the animation what a row of animations.csv says of one part; false when that makes no sense.
// Changes are move, turn, size, alpha and show; "turn steady" goes on at one speed. Members of a swarm also
// know:
//
//   10~40                    in a key: each has its own value between the two
//   size late=0.2            they begin one after the other, within so many seconds
//   move round=1             what goes on for ever: each begins somewhere within the round; a part that is
//                            alone begins at that share of it
//   fly arc=20~160 fall=90   keys are distances: each flies its own way within the arc, ever slower, and is
//   pulled down;
//                            flat=0.3 keeps it on the ground
//   orbit                    keys are half the width and height of an ellipse: once round, evenly spread
bool AddMovement(const std::string& change, const Member& member, const std::string& keys,
                 engine::SkeletonData::Animation& animation);

}  // namespace packer
