#pragma once
#include <string>

#include "ui/collection/collection_view.h"
#include "ui/icons/item_star_icon_with_background_view.h"

namespace game {

// One entry of a reward list, as a list's cell shows it.
struct ItemIconViewModel {
    int32_t type = 0;  // a RewardTypeIdentifies
    int32_t id = 0;
    CustomDouble value;
    std::string count;
};

// A list's cell that is an item icon.
class ItemIconView : public CollectionViewCell {
  public:
    ItemStarIconWithBackgroundView* IconView();
    // `parameters` are those of the icon's Init(). An entry of an unknown type changes nothing.
    void UpdateContent(const ItemIconViewModel& model, const ViewParameters& parameters);

  private:
    engine::Ref<ItemStarIconWithBackgroundView> m_iconView;
};

}  // namespace game
