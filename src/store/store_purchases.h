#pragma once
#include <cstdint>
#include <functional>
#include <string>

#include "player/currency_price_model.h"
#include "player/user_context.h"
#include "store/shops.h"

namespace marchlit::protobuf {
class APIResponseData;
class GuildBuyShopItemRequest;
}  // namespace marchlit::protobuf

namespace game {

class Message;

// Buys what the shops offer. All purchases take one way: the server is asked, the player agrees to the price,
// and then price, goods and what is left of the offer are saved at once. Who hears Shop_BuyItemSuccess
// shows the shops anew.
class StorePurchases : public UserGroup {
  public:
    using UserGroup::UserGroup;
    using Action = std::function<void()>;

    // Once it is his, the action follows: to show what he has got. Of the guild's goods the message
    // Model_Guild_BuyShopItem_Success tells instead, since its answer may come later.
    void PurchaseStoreItem(const StoreItemModel& offer, const Action& onBought = {});
    // Some of an offer of the gacha's shop at once.
    void PurchaseGachaItem(const StoreItemModel& offer, int32_t count, const Action& onBought = {});
    // A chest of the glory shop: its place gets another offer. Out of a chest of gear he may choose another
    // piece than the first one.
    void PurchaseGloryBox(const StoreItemModel& offer, const Action& onBought = {});
    // He takes another piece than the one that has come out. Nothing, once that one has left his bag.
    void ExchangeBoxedGear(const std::string& instanceId, int32_t gearId);

    // The guild has sold him what he asked for.
    bool TakeFromGuild(const marchlit::protobuf::GuildBuyShopItemRequest& request,
                       const marchlit::protobuf::APIResponseData& answer, Message& success);

    static CurrencyPriceModel GetPrice(const StoreItemModel& offer, int32_t count = 1);

  private:
    struct Purchase;

    void AskServer(const Purchase& purchase);
    void BuyFromGuild(const Purchase& purchase);
    void AskGuild(const Purchase& purchase);
    void AskPlayer(const Purchase& purchase);
    // Tells the player what stands in the way.
    bool CheckGoods(const Purchase& purchase) const;
    void Buy(const Purchase& purchase);

    void Grant(const StoreItemModel& offer, int32_t count);
    void GrantGear(int32_t gearId);
    // Of all that stands in the shop like this.
    void CountDown(const StoreItemModel& offer, int32_t count);
    void ReplaceOffer(const StoreItemModel& offer);
    void OpenGearBox(const StoreItemModel& offer, const std::string& instanceId);
};

}  // namespace game
