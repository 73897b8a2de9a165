#pragma once
#include <cstdint>
#include <functional>

#include "player/currency_price_model.h"
#include "ui/collection/collection_view.h"

namespace game {

struct RuneStoreItemCellViewModel {
    int32_t runeId = 0;
    CurrencyPriceModel price;
    std::function<void()> purchaseEvent;
};

// A rune that the shop sells. A touch on it tells all about it.
class RuneStoreItemCellView : public CollectionViewCell {
  public:
    void UpdateContent(const RuneStoreItemCellViewModel& model);
};

}  // namespace game
