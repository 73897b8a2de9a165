#pragma once
#include <cstdint>
#include <vector>

#include "player/user_context.h"

namespace game {

// The clothes that the player owns for his heroes.
class SkinWardrobe : public UserGroup {
  public:
    using UserGroup::UserGroup;

    // Adds those that he doesn't own yet, and saves them.
    void ObtainSkin(const std::vector<int32_t>& skinIds);
};

}  // namespace game
