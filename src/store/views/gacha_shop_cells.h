#pragma once
#include <cstdint>

#include "player/currency_price_model.h"
#include "store/store_item_model.h"

namespace game {

// An offer of the gacha's shop, as its cell and the page that sells it show it.
struct GachaStoreItemCellViewModel {
    StoreItemModel model;
    int32_t purchaseLimit = 0;  // below 1 there is none
    CurrencyPriceModel priceModel;
};

}  // namespace game
