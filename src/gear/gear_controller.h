#pragma once
#include <cstdint>

#include "player/user_context.h"

namespace game {

// The player's gear: what is in his bag, and what becomes of it.
class GearController : public UserGroup {
  public:
    using UserGroup::UserGroup;

    // Puts a new piece into his bag; false when it is full. Nothing is saved here.
    bool ObtainGearModel(int32_t gearId);
    void SaveAllGears();
    // Writes the pieces whose new levels wait to be saved. The wallet does it whenever it is saved itself.
    void SaveCacheGearContents();
};

}  // namespace game
