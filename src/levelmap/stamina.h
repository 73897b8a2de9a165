#pragma once
#include <cstdint>
#include <functional>

#include "player/user_context.h"

namespace game {

// More stamina than time alone brings (Energy::HandleStaminaBusinessLogic): for gems, for a video, and by a
// higher limit.
class Stamina : public UserGroup {
  public:
    using UserGroup::UserGroup;

    // In gems. Each purchase of a day costs as much as the one before, or more.
    int32_t GetPrice() const;
    // All of these ask the server. False when the player can't do it now.
    bool BuyStamina();
    bool WatchForStamina();
    bool CanUpgradeLimit() const;
    bool UpgradeStaminaLimit();

  private:
    int32_t GetPurchaseToday() const;  // the number of the next one; the first is 1
    void Earn();
    void OnBought();
    void OnWatched();
    void OnLimitUpgraded();
};

}  // namespace game
