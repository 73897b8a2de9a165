#pragma once
#include <functional>

#include "assets/item_star_icon_with_background_view_model.h"

namespace engine {
struct PointerEvent;
}

namespace game {

// What a touch on the icon of one kind of item does, wherever that icon is shown. How the icon answers the
// finger by itself, every kind has in common. The feature that an item belongs to declares it in one of its
// .cpp files, once for each kind:
//
//   static const ItemTouch s_gear(ItemType::Gear, {.click = &OpenGearDetail});
class ItemTouch {
  public:
    using Model = ItemStarIconWithBackgroundViewModel;
    using Action = std::function<void(const Model&, engine::PointerEvent&)>;
    struct Actions {
        Action press;
        Action release;
        Action click;
    };

    ItemTouch(Model::ItemType type, Actions actions);
    // Empty ones for a kind that nobody has declared.
    static const Actions& Find(Model::ItemType type);
};

}  // namespace game
