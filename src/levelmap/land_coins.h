#pragma once
#include <cstdint>
#include <vector>

#include "player/user_context.h"

namespace game {

// What won lands gather while the player is away.
class LandCoins : public UserGroup {
  public:
    using UserGroup::UserGroup;

    // Each land's timer goes by the id of its stage group.
    static const std::vector<int32_t>& GetAllStageGroupIDs();
    void HandleLevelMapCurrencyGenerator(int32_t stageGroupId, double seconds);
    // The stage groups that gather something by now.
    std::vector<int32_t> GetProducingLands() const;
};

}  // namespace game
