#pragma once
#include <cstdint>

#include "player/user_context.h"
#include "store/shops.h"

namespace Torvane::Game {
class PBShopCommodityConfig;
class PBShopConfig;
}  // namespace Torvane::Game

namespace game {

// Draws what the shops offer, as far as the player has come. It only draws: ItemStoreController puts the
// offers into the shops.
class StoreOffers : public UserGroup {
  public:
    using UserGroup::UserGroup;
    using Offers = ShopRules::Offers;
    using Offer = Offers::value_type;

    // For the shops whose places are drawn from PBShopConfig. A place for which there is nothing yet gets an
    // empty offer.
    Offers GenCellModels(Shop shop) const;
    Offer GenCellModel(Shop shop, int32_t place) const;

    // Whether he has come as far as an offer asks, and not too far for it. Stage 0 is never won.
    bool IsWithinReach(int32_t needStage, int32_t excludeStage, int32_t minLevel, int32_t maxLevel) const;

    // All that the player's newest journeys offer, and the gacha's shop. What was on offer before keeps its
    // state, but for what the gacha's shop offers anew each week.
    Offers GenExploreCellModels(const Offers& preModels) const;
    Offers GenGachaCellModels(const Offers& preModels) const;

    // Some of what the journeys' shop has asks for stars in a difficulty.
    bool HasStarsFor(const StoreItemModel& offer) const;

  private:
    using Package = Torvane::Game::PBShopCommodityConfig;

    const Package* GetShopCommodityFromPackageWeight(const Torvane::Game::PBShopConfig& place) const;
    static Offer MakeOffer(Shop shop, const Package& package);
};

}  // namespace game
