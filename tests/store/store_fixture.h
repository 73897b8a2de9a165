#pragma once
#include "battles/tables.h"
#include "levelmap/stage_models.h"
#include "player/currency_type.h"
#include "player/wallet.h"
#include "store/item_store_controller.h"
#include "store/store_purchases.h"
#include "tests/player/player_fixture.h"

namespace game {

// A player of level 10 before shops that offer always the same. Heroes and gear are those of the game.
class StoreFixture : public PlayerFixture {
  protected:
    StoreFixture() {
        battles::UseTables(
            "content/tables",
            {{"PBShopConfig",
              "ShopItemID,ShopTypeID,CommodityPackageID\n"
              "101,1,11\n102,1,12\n103,1,12\n104,1,12\n"
              "201,2,21\n202,2,22\n203,2,22\n204,2,22\n205,2,22\n206,2,22\n"
              "305,3,35\n304,3,34\n303,3,33\n302,3,32\n301,3,31\n"
              "401,4,41\n402,4,42\n403,4,43\n404,4,44\n405,4,44\n"
              "501,5,1|2\n502,5,3\n"},
             {"PBShopCommodityConfig",
              "CommodityPackageID,CommodityPackageTypeID,NeedStageID,CommodityPackageNeedPlayerLevel,"
              "CommodityPackageMaxPlayerLevel,CommodityPackageWeight,CommodityDiscountRate,PurchaseTimeLimit,"
              "CommodityPriceCurrencyID,CommodityPriceCurrencyNum,CommodityIDs,CommodityNum\n"
              "11,1,10101,1,99,1,0.8,,1,300,18,\n"
              "12,1,10101,1,99,1,,,6,40,14,\n"
              "21,2,10101,1,99,1,,,4,500,11000203,\n"
              "22,2,10101,1,99,1,,,1,20,21000203,\n"
              "31,3,10101,1,99,1,,3,15,40,6,20\n"
              "32,3,10101,1,99,1,,-1,15,60,11,5\n"
              "33,4,10101,1,99,1,,1,15,60,3002,5\n"
              "34,2,10101,1,99,1,,1,15,90,31000303|41000303|51000303|61000303,\n"
              "35,4,10101,1,99,1,,2,15,70,3001,5\n"
              "41,1,10101,1,99,1,,,15,60,24,\n"
              "42,2,10101,1,99,1,,1,15,70,41000303,\n"
              "43,3,10101,1,99,1,,2,15,30,4,5000\n"
              "44,4,10101,1,99,1,,2,15,30,3002,5\n"}});
        SignIn();
        model().SetLevel(10);
        model().passedStages.push_back(std::make_shared<StageModel>(DBStageModel{.stageId = 10101}));
        (void)SaveDB(model());
    }

    ItemStoreController& store() { return player<ItemStoreController>(); }
    StoreItemModel Offer(Shop shop, size_t place) { return *store().GetOffers(shop).at(place); }
    void Buy(const StoreItemModel& offer) { player<StorePurchases>().PurchaseStoreItem(offer); }

    CustomDouble Has(int32_t currency) { return player<Wallet>().GetCurrencyCount(currency); }
    void Give(int32_t currency, double amount) { player<Wallet>().EarnCurrency(currency, amount, true); }
};

}  // namespace game
