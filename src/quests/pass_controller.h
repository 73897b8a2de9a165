#pragma once
#include <cstdint>

#include "player/user_context.h"

namespace game {

// The season pass: a ladder of rewards that ends with its season.
class PassController : public UserGroup {
  public:
    using UserGroup::UserGroup;

    void Init();
    // Whether a season runs, and the player takes part in it.
    bool IsValid() const;
    void AddPassPoint(int32_t value);
    // Opens the second row of rewards.
    void BuyPassVip();
};

}  // namespace game
