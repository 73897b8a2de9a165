#pragma once
#include <cstdint>
#include <vector>

#include "player/currency_price_model.h"
#include "player/reward.h"
#include "player/user_context.h"

namespace game {

// Something that a gacha has given: the rarest are shown first, and then they go by their row.
struct GachaReward : CommonItemModel {
    int32_t awardId = 0;  // its PBGachaAwardConfig
    int32_t rarity = 0;
};

// Draws from the two gachas, for tokens. Whatever is in one can come at any draw, also twice.
class LotteryController : public UserGroup {
  public:
    using UserGroup::UserGroup;
    using GachaRewards = std::vector<GachaReward>;

    static CurrencyPriceModel GetGachaPrice(int32_t gachaId, int32_t count);
    // Asks the server, and shows on the gacha's page what has come. Tells the player if his tokens don't do.
    void CollectGachaRewards(int32_t gachaId, int32_t count);
    // Only draws.
    static GachaRewards DrawGachaRewards(int32_t gachaId, int32_t count);

  private:
    bool CanDraw(int32_t gachaId, int32_t count) const;
    void HandleDraw(int32_t gachaId, int32_t count);
};

}  // namespace game
