#pragma once
#include <optional>
#include <string>

#include "store/store_item_model.h"
#include "ui/collection/collection_view.h"

namespace game {

struct ItemStarIconWithBackgroundViewModel;

// One offer of a shop: what it is, how much of it, and the button that buys it.
class StoreItemCellView : public CollectionViewCell {
  public:
    // Where an offer can be bought only so often, or not yet.
    struct Limit {
        int32_t purchaseLimit = 0;
        std::string condition;  // what keeps it locked; empty when nothing does
    };
    void UpdateContent(const StoreItemModel& offer, const std::optional<Limit>& limit = {});
    // A hero or a pet is worth a moment. What was in a chest of gear has a page of its own.
    static void ShowBought(const StoreItemModel& offer);

  private:
    void ShowFace(const StoreItemModel& offer);
    bool ShowClass(const StoreItemModel& offer);
    void PlaceIcon(bool hasLine);
    void ShowIcon(const ItemStarIconWithBackgroundViewModel& icon, bool tellsDetails);
    void ShowBox(const StoreItemModel& offer);
    void ShowButton(const StoreItemModel& offer, bool isLocked);
};

}  // namespace game
