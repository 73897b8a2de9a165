#pragma once
#include <cstdint>
#include <functional>

#include "player/user_context.h"

namespace game {

// What journeys cost: points that come back with time, up to a limit that grows with each new area, and that
// can be bought a few times a day.
class ActionPoints : public UserGroup {
  public:
    using UserGroup::UserGroup;

    static constexpr int32_t ACTION_POINT_PER_PURCHASE_GET_COUNT = 12;

    void CheckActionPointTimer();
    // Seconds until the next one.
    double GetActionPointRecoverTime() const;
    // The timer's: so many have come back.
    void HandleActionPointBusinessLogic(int32_t finishedTimes);

    // --- buying
    int32_t GetPurchasePrice() const;  // in gems
    // Runs the action when he has them; else a toast says what stands in the way.
    void Buy(std::function<void()> onBought);

  private:
    bool CanBuy() const;
};

}  // namespace game
