#pragma once
#include <cstdint>
#include <functional>

#include "player/user_context.h"

namespace game {

// More places in the gear bag, for gems. Each purchase is a row of PBExtraBagSlotConfig; after the last one
// there is no other.
class GearBagExtension : public UserGroup {
  public:
    using UserGroup::UserGroup;
    using Action = std::function<void()>;

    bool CanExtend() const;
    // Before an action that may bring gear. With a full bag the player chooses: to go on as it is, or to
    // extend it first, after which the action follows.
    void AskForGearPackageFullHandle(const Action& action);
    // Offers the next places.
    void AskToExtend(const Action& onExtended = {});

  private:
    void Buy(const Action& onExtended);
    void Extend(const Action& onExtended);
};

}  // namespace game
