#include "store/store_offers.h"

#include <algorithm>

#include "app/static_random.h"
#include "app/weighted_draw.h"
#include "assets/item_icons.h"
#include "explore/explore_controller.h"
#include "gear/gear_texts.h"
#include "heroes/hero_texts.h"
#include "levelmap/stage_progress.h"
#include "player/currency_type.h"
#include "player/user_model.h"
#include "player/user_texts.h"
#include "proto/explore_config.pb.h"
#include "proto/gear_config.pb.h"
#include "proto/heroes_config.pb.h"
#include "proto/pets_config.pb.h"
#include "proto/store_config.pb.h"
#include "storage/column.h"
#include "storage/config_access.h"

namespace game {
namespace {

using namespace Torvane::Game;

// Saves of all versions have these two in the place of names and powers that nobody shows any more.
constexpr const char* SAME_TITLE = "Equipment's Name";
constexpr const char* SAME_POWER = "5000";

// The places of glory and guild shops go by their numbers, those of all others as the table has them.
const PBShopConfig* FindPlace(Shop shop, int32_t place) {
    std::vector<const PBShopConfig*> places;
    for (const PBShopConfig& row : GetAllConfigs<PBShopConfig>())
        if (Shop(row.shoptypeid()) == shop) places.push_back(&row);
    if (shop == Shop::Glory || shop == Shop::Guild)
        std::ranges::stable_sort(places, {}, [](const auto* row) { return row->shopitemid(); });
    return place < int32_t(places.size()) ? places[size_t(place)] : nullptr;
}

// The shops of heroes and of gear have nothing else, whatever a package says.
Goods GetGoods(Shop shop, const PBShopCommodityConfig& package) {
    if (shop == Shop::Hero) return Goods::Hero;
    if (shop == Shop::Gear) return Goods::Gear;
    return Goods(package.commoditypackagetypeid());
}

std::string GetTitle(Shop shop, Goods goods, int32_t id, int32_t priceCurrency) {
    if (goods == Goods::Hero) return HeroTexts::GetHeroName(id);
    if (shop != Shop::Guild || goods == Goods::PetFragment) return SAME_TITLE;
    return goods == Goods::Gear ? GearTexts::GetGearName(id) : ItemIcons::GetCurrencyName(priceCurrency);
}

// What it is called in its own table, which must have it.
std::optional<std::string> FindSpriteName(Goods goods, int32_t id) {
    const auto* hero = goods == Goods::Hero ? GetConfig<PBHeroConfig>(id) : nullptr;
    const auto* gear = goods == Goods::Gear ? GetConfig<PBGearConfig>(id) : nullptr;
    const auto* pet = goods == Goods::PetFragment ? GetConfig<PBPetConfig>(id) : nullptr;
    if (hero) return hero->heroavatarresourceid();
    if (gear) return gear->geariconid();
    if (pet) return pet->petavatarresourcename();
    return goods == Goods::Currency ? std::optional(UserTexts::GetCurrencyIcon(id)) : std::nullopt;
}

const StoreOffers::Offer* FindPackage(const StoreOffers::Offers& offers, int32_t packageID) {
    const auto offer =
        std::ranges::find(offers, packageID, [](const auto& known) { return known->packageID; });
    return offer == offers.end() ? nullptr : &*offer;
}

}  // namespace

// ------------------------------------------------------------------------------------------------- by weight

StoreOffers::Offers StoreOffers::GenCellModels(Shop shop) const {
    Offers offers;
    for (int32_t place = 0; place < GetShopRules(shop).places; ++place)
        offers.push_back(GenCellModel(shop, place));
    return offers;
}

StoreOffers::Offer StoreOffers::GenCellModel(Shop shop, int32_t place) const {
    const PBShopConfig* row = FindPlace(shop, place);
    const Package* package = row ? GetShopCommodityFromPackageWeight(*row) : nullptr;
    const Offer offer = package ? MakeOffer(shop, *package) : nullptr;
    return offer ? offer : std::make_shared<StoreItemModel>();
}

bool StoreOffers::IsWithinReach(int32_t needStage, int32_t excludeStage, int32_t minLevel,
                                int32_t maxLevel) const {
    const StageProgress& progress = player<StageProgress>();
    const int32_t level = model().UserLevel();
    return level >= minLevel && level <= maxLevel && progress.IsStagePassed(needStage) &&
           !progress.IsStagePassed(excludeStage);
}

const StoreOffers::Package* StoreOffers::GetShopCommodityFromPackageWeight(const PBShopConfig& place) const {
    std::vector<const Package*> packages;
    std::vector<double> weights;
    for (const auto& entry : Column(place.commoditypackageid())) {
        const auto* package = GetConfig<Package>(entry.value());
        if (!package || !IsWithinReach(package->needstageid(), package->excludestageid(),
                                       package->commoditypackageneedplayerlevel(),
                                       package->commoditypackagemaxplayerlevel()))
            continue;
        packages.push_back(package);
        weights.push_back(package->commoditypackageweight());
    }
    // The roll may end just behind the last one.
    const bool hasWeight = std::ranges::any_of(weights, [](double weight) { return weight > 0; });
    int drawn = -1;
    while (hasWeight && drawn < 0) drawn = DrawByExactWeight(weights);
    return drawn < 0 ? nullptr : packages[size_t(drawn)];
}

StoreOffers::Offer StoreOffers::MakeOffer(Shop shop, const Package& package) {
    const Column items(package.commodityids());
    const Goods goods = GetGoods(shop, package);
    const OfferKind kind = FindOfferKind(shop, goods);
    if (items.IsEmpty() || kind.type == StoreItemType::Gem) return nullptr;
    const int32_t id = items.At(StaticRandom::Next(items.Count())).value();
    const auto spriteName = FindSpriteName(goods, id);
    if (!spriteName) return nullptr;

    const auto offer = std::make_shared<StoreItemModel>();
    offer->type = int32_t(kind.type);
    offer->itemID = id;
    offer->spriteName = *spriteName;
    offer->title = GetTitle(shop, goods, id, package.commoditypricecurrencyid());
    if (goods == Goods::Hero || goods == Goods::Gear) offer->power = SAME_POWER;
    offer->currencyID = package.commoditypricecurrencyid();
    offer->price = package.commoditypricecurrencynum();
    offer->packageID = package.commoditypackageid();
    // Heroes, and what the gear shop sells, can be bought once, and only they come at a discount.
    if (goods == Goods::Hero || shop == Shop::Gear) {
        offer->sellPercentage = package.commoditydiscountrate();
        return offer;
    }
    offer->purchaseTimes = package.purchasetimelimit();
    offer->commondityNum = goods == Goods::Gear ? 1 : package.commoditynum();
    return offer;
}

// ----------------------------------------------------------------------------------------- all that there is

StoreOffers::Offers StoreOffers::GenExploreCellModels(const Offers& preModels) const {
    Offers offers;
    const auto* area = player<ExploreController>().GetNewestArea();
    if (!area) return offers;
    for (const auto& entry : Column(area->orderids())) {
        const auto* row = GetConfig<PBExploreShopConfig>(entry.value());
        if (!row) continue;
        if (const Offer* known = FindPackage(preModels, entry.value())) {
            offers.push_back(*known);
            continue;
        }
        const Offer& offer = offers.emplace_back(std::make_shared<StoreItemModel>());
        offer->type = int32_t(StoreItemType::Currency_Explore);
        offer->itemID = row->currencyids();
        offer->title = ItemIcons::GetCurrencyName(row->currencyids());
        offer->spriteName = UserTexts::GetCurrencyIcon(row->currencyids());
        offer->commondityNum = row->currencynum();
        offer->currencyID = CurrencyType::ADVENTURE;
        offer->price = row->price();
        offer->purchaseTimes = row->currencypurchaselimit();
        offer->packageID = row->exploreshoporderid();
    }
    std::ranges::stable_sort(offers, {}, [](const Offer& offer) { return offer->packageID; });
    return offers;
}

bool StoreOffers::HasStarsFor(const StoreItemModel& offer) const {
    const auto* row = offer.Type() == StoreItemType::Currency_Explore
                          ? GetConfig<PBExploreShopConfig>(offer.packageID)
                          : nullptr;
    if (!row || row->needstars_size() != 2) return true;
    const Column needed(row->needstars());
    return player<StageProgress>().GetTotalStars(needed.Get(0)) >= needed.Get(1);
}

StoreOffers::Offers StoreOffers::GenGachaCellModels(const Offers& preModels) const {
    constexpr int32_t EACH_WEEK = 2;
    Offers offers;
    for (const auto& row : GetAllConfigs<PBGachaShopConfig>()) {
        const Offer& offer = offers.emplace_back(std::make_shared<StoreItemModel>());
        if (const Offer* known = FindPackage(preModels, row.gachashoporderid())) {
            *offer = **known;
            if (row.refresh() != EACH_WEEK) continue;
            offer->purchaseTimes = row.purchaselimit();
            offer->soldout = false;
            continue;
        }
        offer->type = int32_t(StoreItemType::Currency_Gacha);
        offer->itemID = row.itemid();
        offer->commondityNum = row.ordernum();
        offer->purchaseTimes = row.purchaselimit() > 0 ? row.purchaselimit() : -1;
        offer->packageID = row.gachashoporderid();
    }
    return offers;
}

}  // namespace game
