#include "store/shops.h"

#include <algorithm>

#include "net/api_manager.h"
#include "player/flag_model.h"
#include "player/timer_record_model.h"
#include "player/user_model.h"

namespace game {
namespace {

using Offer = StoreItemType;

constexpr OfferKind KINDS[] = {
    {Offer::Hero, Shop::Hero, Goods::Hero},
    {Offer::Gear, Shop::Gear, Goods::Gear},
    {Offer::Gear_Glory, Shop::Glory, Goods::Gear},
    {Offer::Currency_Glory, Shop::Glory, Goods::Currency},
    {Offer::PetFragment_Glory, Shop::Glory, Goods::PetFragment},
    {Offer::Hero_Guild, Shop::Guild, Goods::Hero},
    {Offer::Gear_Guild, Shop::Guild, Goods::Gear},
    {Offer::Currency_Guild, Shop::Guild, Goods::Currency},
    {Offer::PetFragment_Guild, Shop::Guild, Goods::PetFragment},
    {Offer::Currency_Explore, Shop::Explore, Goods::Currency},
    {Offer::Currency_Gacha, Shop::Gacha, Goods::Currency},
};

constexpr double HOUR = 3600;

const ShopRules SHOPS[] = {
    {.shop = Shop::Hero,
     .offers = &UserModel::StoreHeroItems,
     .places = 4,
     .timer = TimerTypes::STORE_HERO_REFRESH,
     .period = 6 * HOUR,
     .refreshPrice = 50,
     .refreshCall = APIManager::Request_HeroRefreshShop,
     .needsYes = false,
     .refreshEvent = "hero_refreshed",
     .newBadge = BadgeID::HomeButton_Market_Hero_NEW,
     .tabBadge = BadgeType::Market_Tab_Hero,
     .openedEvent = "hero_shop_opened",
     .openedCall = APIManager::Request_HeroGetShopConfig},
    {.shop = Shop::Gear,
     .offers = &UserModel::StoreGearItems,
     .places = 6,
     .timer = TimerTypes::STORE_GEAR_REFRESH,
     .period = 4 * HOUR,
     .refreshPrice = 50,
     .refreshCall = APIManager::Request_GearRefreshShop,
     .refreshEvent = "equipment_refreshed",
     .newBadge = BadgeID::HomeButton_Market_Equipment_NEW,
     .tabBadge = BadgeType::Market_Tab_Gear,
     .openedEvent = "equipment_shop_opened",
     .openedCall = APIManager::Request_GearGetShopConfig},
    {.shop = Shop::Glory,
     .offers = &UserModel::StoreGloryItems,
     .places = 5,
     .refreshPrice = 120,
     .refreshCall = APIManager::Request_TournamentRefreshShop},
    {.shop = Shop::Guild,
     .offers = &UserModel::StoreGuildItems,
     .places = 5,
     .timer = TimerTypes::STORE_GUILD_REFRESH,
     .period = 2 * HOUR,
     .refreshPrice = 120,
     .newBadge = BadgeID::HomeButton_Market_Guild_NEW,
     .tabBadge = BadgeType::Market_Tab_Guild},
    {.shop = Shop::Skin,
     .timer = TimerTypes::STORE_SKIN_REFRESH,
     .period = 22 * HOUR,
     .refreshPrice = 50,
     .refreshCall = APIManager::Request_SkinRefreshShop,
     .newBadge = BadgeID::HomeButton_Market_Skin_NEW,
     .tabBadge = BadgeType::Market_Tab_Skin},
    {.shop = Shop::Explore, .offers = &UserModel::StoreExploreItems},
    {.shop = Shop::Gacha, .offers = &UserModel::StoreGachaItems},
};

}  // namespace

OfferKind FindOfferKind(StoreItemType type) {
    const auto* kind = std::ranges::find(KINDS, type, &OfferKind::type);
    return kind == std::end(KINDS) ? OfferKind() : *kind;
}

OfferKind FindOfferKind(Shop shop, Goods goods) {
    const auto* kind = std::ranges::find_if(
        KINDS, [&](const OfferKind& known) { return known.shop == shop && known.goods == goods; });
    return kind == std::end(KINDS) ? OfferKind() : *kind;
}

const ShopRules& GetShopRules(Shop shop) { return *std::ranges::find(SHOPS, shop, &ShopRules::shop); }

const ShopRules* FindShopByTimer(int32_t timerType) {
    const auto* rules = std::ranges::find(SHOPS, timerType, &ShopRules::timer);
    return timerType == 0 || rules == std::end(SHOPS) ? nullptr : rules;
}

}  // namespace game
