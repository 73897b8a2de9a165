#include "store/store_purchases.h"

#include <algorithm>

#include "app/fixed_rules.h"
#include "app/identifies.h"
#include "app/message_center.h"
#include "app/static_random.h"
#include "battle/modes/battle_results.h"
#include "gear/gear_controller.h"
#include "gear/gear_model.h"
#include "gear/gear_stats.h"
#include "guild/guild_controller.h"
#include "heroes/hero_controller.h"
#include "native/sdks.h"
#include "net/api_manager.h"
#include "net/parse.h"
#include "pets/pet_controller.h"
#include "player/currency_type.h"
#include "player/dialogs.h"
#include "player/feature_gates.h"
#include "player/game_actions.h"
#include "player/paid_calls.h"
#include "player/stored_feature.h"
#include "player/user_model.h"
#include "player/wallet.h"
#include "proto/gear_config.pb.h"
#include "proto/messages.pb.h"
#include "proto/store_config.pb.h"
#include "proto/store_records.pb.h"
#include "storage/column.h"
#include "storage/config_access.h"
#include "storage/save_scope.h"
#include "store/offer_names.h"
#include "store/page_paths.h"
#include "store/store_offers.h"
#include "tournament/season_models.h"

namespace game {
namespace {

using namespace marchlit::protobuf;

const PaidCall BUY_FROM_GUILD("guildPurchase",
                              AnnouncedCall{APIManager::Request_GuildBuyShopItem,
                                            MessageType::Model_Guild_BuyShopItem_Success,
                                            MessageType::Model_Guild_BuyShopItem_Failed},
                              &StorePurchases::TakeFromGuild);

// The same goods may stand in a shop twice: then they are bought together. What guild, journeys and gacha
// sell goes by its row instead, since they offer some goods in several sizes.
bool IsLike(const StoreItemModel& offer, const StoreItemModel& other) {
    const Shop shop = FindOfferKind(offer.Type()).shop;
    const bool goesByRow = shop == Shop::Guild || shop == Shop::Explore || shop == Shop::Gacha;
    return offer.type == other.type &&
           (goesByRow ? offer.packageID == other.packageID : offer.itemID == other.itemID);
}

// Whatever is dear is bought only when he has seen what it costs.
void AskForPrice(Wallet& wallet, const StoreItemModel& offer, const StorePurchases::Action& buy) {
    if (offer.price < FixedRules::ASKS_FROM) return buy();
    wallet.AffordSpendCurrencyWithSubmit(StorePurchases::GetPrice(offer), buy, GetOfferName(offer));
}

}  // namespace

struct StorePurchases::Purchase {
    StoreItemModel offer;  // as the player saw it
    int32_t count = 1;
    bool isBox = false;
    Action onBought;

    OfferKind Kind() const { return FindOfferKind(offer.Type()); }
    CurrencyPriceModel Price() const { return GetPrice(offer, count); }
};

// The guild takes its own coins, whatever the table says.
CurrencyPriceModel StorePurchases::GetPrice(const StoreItemModel& offer, int32_t count) {
    CurrencyPriceModel price;
    const Shop shop = FindOfferKind(offer.Type()).shop;
    if (shop == Shop::Gacha) {
        const auto* row = GetConfig<Torvane::Game::PBGachaShopConfig>(offer.packageID);
        if (!row) return price;
        const Column amounts(row->price());
        for (const auto& entry : Column(row->currencyid()))
            price.Set(entry.value(), amounts.Get(entry.key()));
    } else {
        price.Set(shop == Shop::Guild ? int32_t(CurrencyType::GUILD_PERSON_POINT) : offer.currencyID,
                  offer.price);
    }
    return CurrencyPriceModel::ScaleCurrencyPriceModel(price, count);
}

// ------------------------------------------------------------------------------------------------ the way in

void StorePurchases::PurchaseStoreItem(const StoreItemModel& offer, const Action& onBought) {
    const Purchase purchase{.offer = offer, .onBought = onBought};
    switch (purchase.Kind().shop) {
        case Shop::Hero:
        case Shop::Gear:
            return AskServer(purchase);
        case Shop::Glory:
            return purchase.Kind().goods == Goods::Gear ? AskServer(purchase) : AskPlayer(purchase);
        case Shop::Guild:
            return BuyFromGuild(purchase);
        case Shop::Explore:
            return AskPlayer(purchase);
        default:
            return;
    }
}

void StorePurchases::PurchaseGachaItem(const StoreItemModel& offer, int32_t count, const Action& onBought) {
    const Purchase purchase{.offer = offer, .count = count, .onBought = onBought};
    if (purchase.Kind().shop != Shop::Gacha || count < 1) return;
    if (CheckGoods(purchase)) AskServer(purchase);
}

void StorePurchases::PurchaseGloryBox(const StoreItemModel& offer, const Action& onBought) {
    const Purchase purchase{.offer = offer, .isBox = true, .onBought = onBought};
    if (purchase.Kind().shop != Shop::Glory) return;
    if (purchase.Kind().goods == Goods::PetFragment &&
        !player<FeatureGates>().IsFunctionOpen_TournamentPetShop())
        return ShowTips("tips.function.open.petGloryShop");
    AskPlayer(purchase);
}

void StorePurchases::AskServer(const Purchase& purchase) {
    const auto go = [self = engine::Ref(this), purchase](const Response& response) {
        if (self && response.isSuccess) self->AskPlayer(purchase);
    };
    GameActions& actions = player<GameActions>();
    if (purchase.Kind().shop == Shop::Gacha)
        return actions.Send(APIManager::Request_GachaBuyShopItem, TreeOfOriginBuyShopItemRequest(), go);
    if (purchase.Kind().goods == Goods::Hero) {
        HeroBuyShopItemRequest request;
        request.set_packageid(purchase.offer.itemID);
        return actions.Send(APIManager::Request_HeroBuyShopItem, request, go);
    }
    GearBuyShopItemRequest request;
    request.set_packageid(purchase.offer.itemID);
    actions.Send(APIManager::Request_GearBuyShopItem, request, go);
}

// ------------------------------------------------------------------------------------------------- the tests

bool StorePurchases::CheckGoods(const Purchase& purchase) const {
    const StoreItemModel& offer = purchase.offer;
    const OfferKind kind = purchase.Kind();
    const auto isThere = [&](const auto& stored) {
        return IsLike(*stored, offer) && stored->price == offer.price && stored->CanBeBought(purchase.count);
    };
    if (kind.goods == Goods::Hero && player<HeroController>().IsOwnHero(offer.itemID)) {
        MessageCenter::SendMessage(TypableMessage(MessageType::Shop_BuyItemFailed, &player())
                                       .Add("FailedMessage", "Owned this hero"));
        return false;
    }
    if (std::ranges::none_of(model().*GetShopRules(kind.shop).offers, isThere)) return false;
    if (!player<StoreOffers>().HasStarsFor(offer)) return false;
    if (kind.goods == Goods::Gear && !player<GearController>().CheckGearPackageAwable(1)) {
        ShowTips("rpg.common.buyGear.backpackFull");
        return false;
    }
    if (!player<Wallet>().AffordSpendCurrency(purchase.Price())) {
        player<Wallet>().TellWhatIsMissing(purchase.Price());
        return false;
    }
    return true;
}

// Gems that are missing for heroes and gear can be had: the wallet tells where.
void StorePurchases::AskPlayer(const Purchase& purchase) {
    Wallet& wallet = player<Wallet>();
    const StoreItemModel& offer = purchase.offer;
    const bool isForGems = offer.currencyID == CurrencyType::GEM &&
                           (purchase.Kind().shop == Shop::Hero || purchase.Kind().shop == Shop::Gear);
    if (isForGems && !wallet.AffordSpendCurrency(CurrencyType::GEM, offer.price))
        return wallet.WhetherNeedsAskToBuyCurrency(CurrencyType::GEM, offer.price, [] {});
    if (!CheckGoods(purchase)) return;
    const auto buy = [self = engine::Ref(this), purchase] {
        if (self && self->CheckGoods(purchase)) self->Buy(purchase);
    };
    if (purchase.Kind().shop == Shop::Gacha) return buy();  // its page has asked already
    AskForPrice(wallet, offer, buy);
}

// ---------------------------------------------------------------------------------------------- the purchase

void StorePurchases::Buy(const Purchase& purchase) {
    const StoreItemModel& offer = purchase.offer;
    const OfferKind kind = purchase.Kind();
    std::string boxedGear;
    {
        const SaveScope scope(player().UserId());
        player<Wallet>().SpendCurrency(purchase.Price(), true);
        CountDown(offer, purchase.count);
        if (purchase.isBox && kind.goods == Goods::Gear) {
            boxedGear = player<GearController>().ObtainGearModel_Guid(offer.itemID);
            player<GearController>().SaveAllGears();
            player<GearStats>().CheckGearStatsData();
        } else {
            Grant(offer, purchase.count);
        }
        if (purchase.isBox) ReplaceOffer(offer);
        STORED_STORE.save(model());
    }
    if (kind.goods == Goods::Hero || kind.goods == Goods::Gear) {
        const std::string what = kind.goods == Goods::Hero ? "hero" : "equipment";
        const bool isForGems = offer.currencyID == CurrencyType::GEM;
        AnalyticsManager::LogEvent(what + (isForGems ? "_gem_purchased" : "_purchased"),
                                   {{"id", std::to_string(offer.itemID)}});
    }
    MessageCenter::SendMessage(TypableMessage(MessageType::Shop_BuyItemSuccess, &player()));
    if (!boxedGear.empty()) OpenGearBox(offer, boxedGear);
    if (purchase.onBought) purchase.onBought();
}

// --- the guild's shop, where the server takes the coins

void StorePurchases::BuyFromGuild(const Purchase& purchase) {
    if (!CheckGoods(purchase)) return;
    const auto buy = [self = engine::Ref(this), purchase] {
        if (self && self->CheckGoods(purchase)) self->AskGuild(purchase);
    };
    AskForPrice(player<Wallet>(), purchase.offer, buy);
}

void StorePurchases::AskGuild(const Purchase& purchase) {
    GuildBuyShopItemRequest request;
    request.set_packageid(std::to_string(purchase.offer.packageID));
    request.set_offer(purchase.offer.ConvertToProtoBuffer().SerializeAsString());
    player<PaidCalls>().Send(BUY_FROM_GUILD, request);
}

// What it has booked is his, whatever has happened since.
bool StorePurchases::TakeFromGuild(const GuildBuyShopItemRequest& request, const APIResponseData& answer,
                                   Message& success) {
    Torvane::Game::PBStoreItemModel record;
    if (!Parse(request.offer(), record)) return false;
    const StoreItemModel offer(record);
    if (answer.guildbuyshopitem().has_member())
        player<GuildController>().UpdateGuildMemberData(answer.guildbuyshopitem().member());
    CountDown(offer, 1);
    Grant(offer, 1);
    player<Wallet>().SaveCurrencyQuantities();
    STORED_STORE.save(model());
    MessageCenter::SendMessage(TypableMessage(MessageType::Shop_BuyItemSuccess, &player()));
    MessageCenter::SendMessage(TypableMessage(MessageType::Model_CurrencyChanged, &player())
                                   .Add("int", int32_t(CurrencyType::GUILD_PERSON_POINT)));
    success.Add(Identifies::GUILD_STORE_ITEM, offer);
    return true;
}

// --- the goods

void StorePurchases::Grant(const StoreItemModel& offer, int32_t count) {
    switch (FindOfferKind(offer.Type()).goods) {
        case Goods::Hero:
            player<HeroController>().ObtainHeroModel(offer.itemID);
            return;
        case Goods::Gear:
            return GrantGear(offer.itemID);
        case Goods::Currency:
            return player<Wallet>().EarnCurrency(offer.itemID, double(offer.commondityNum) * count, true);
        case Goods::PetFragment:
            return player<PetController>().ObtainFragment(offer.itemID, offer.commondityNum * count, true);
        default:
            return;
    }
}

// What the guild has sold him while his bag was filled is sold at once.
void StorePurchases::GrantGear(int32_t gearId) {
    BattleFinishCommand found(BattleType::PVE);
    player<BattleResults>().KeepOrSellGear(found, gearId);
    player<Wallet>().EarnCurrency(CurrencyPriceModel(found.m_sellCurrencys), true);
    player<GearController>().SaveAllGears();
    player<GearStats>().CheckGearStatsData();
}

void StorePurchases::CountDown(const StoreItemModel& offer, int32_t count) {
    for (const auto& stored : model().*GetShopRules(FindOfferKind(offer.Type()).shop).offers)
        if (IsLike(*stored, offer)) stored->CountDown(count);
}

void StorePurchases::ReplaceOffer(const StoreItemModel& offer) {
    auto& offers = model().StoreGloryItems;
    for (size_t place = 0; place < offers.size(); ++place)
        if (IsLike(*offers[place], offer))
            offers[place] = player<StoreOffers>().GenCellModel(Shop::Glory, int32_t(place));
}

// --- a chest of gear

// The piece that is his already comes first.
void StorePurchases::OpenGearBox(const StoreItemModel& offer, const std::string& instanceId) {
    constexpr size_t MOST_PIECES = 4;
    TournamentCollectRewardModel choice{instanceId, offer.itemID, {offer.itemID}};
    std::vector<int32_t> others;
    if (const auto* package = GetConfig<Torvane::Game::PBShopCommodityConfig>(offer.packageID))
        for (const auto& entry : Column(package->commodityids()))
            if (entry.value() != offer.itemID) others.push_back(entry.value());
    while (choice.gears.size() < MOST_PIECES && !others.empty()) {
        const auto drawn = others.begin() + StaticRandom::Next(int32_t(others.size()));
        choice.gears.push_back(*drawn);
        others.erase(drawn);
    }
    ItemMap parameters;
    parameters.Set("collectReward", choice);
    Dialogs::Current().OpenPage(PagePaths::TournamentCollectReward, parameters);
}

void StorePurchases::ExchangeBoxedGear(const std::string& instanceId, int32_t gearId) {
    GearController& gears = player<GearController>();
    const auto boxed = gears.FindGearModelByInstanceId(instanceId);
    if (!boxed || boxed->Id == gearId || !GetConfig<Torvane::Game::PBGearConfig>(gearId)) return;
    const SaveScope scope(player().UserId());
    gears.RemoveGearFromPackage(boxed);
    gears.ObtainGearModel(gearId);
    gears.SaveAllGears();
    player<GearStats>().CheckGearStatsData();
}

}  // namespace game
