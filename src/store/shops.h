#pragma once
#include <cstdint>
#include <memory>
#include <optional>
#include <vector>

#include "app/badge_type.h"
#include "net/api_call.h"
#include "store/store_item_model.h"

namespace game {

struct UserModel;

// The shops of the market, and that of the gacha. The first five go by these numbers in PBShopConfig.
enum class Shop : int32_t { None = 0, Hero = 1, Gear = 2, Glory = 3, Guild = 4, Skin = 5, Explore, Gacha };

// What can be bought, by the numbers of PBShopCommodityConfig.
enum class Goods : int32_t { None = 0, Hero = 1, Gear = 2, Currency = 3, PetFragment = 4 };

// Where an offer belongs.
struct OfferKind {
    StoreItemType type = StoreItemType::Gem;
    Shop shop = Shop::None;
    Goods goods = Goods::None;
};
// Those without a shop can't be bought any more.
OfferKind FindOfferKind(StoreItemType type);
OfferKind FindOfferKind(Shop shop, Goods goods);

// What tells one shop from the others.
struct ShopRules {
    using Offers = std::vector<std::shared_ptr<StoreItemModel>>;

    Shop shop;
    Offers UserModel::*offers = nullptr;  // the skin shop has chests in their place
    int32_t places = 0;                   // that are drawn from PBShopConfig

    // --- new offers: free when the time is over, or at any time for gems
    int32_t timer = 0;  // a TimerTypes; 0 for a shop that has no such time
    double period = 0;  // in seconds
    int32_t refreshPrice = 0;
    std::optional<ApiCall> refreshCall = {};  // asks the server before
    bool needsYes = true;                     // else it goes on whatever the server says
    const char* refreshEvent = nullptr;       // for the analytics

    // --- what the player hasn't seen yet
    int32_t newBadge = 0;  // a BadgeID
    BadgeType tabBadge{};

    // --- when he comes to look
    const char* openedEvent = nullptr;
    std::optional<ApiCall> openedCall = {};
};
const ShopRules& GetShopRules(Shop shop);
// Nothing for a timer that belongs to no shop.
const ShopRules* FindShopByTimer(int32_t timerType);

}  // namespace game
