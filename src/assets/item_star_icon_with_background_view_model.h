#pragma once
#include <cstdint>
#include <string>

#include "app/custom_double.h"
#include "engine/draw/sprite.h"

namespace game {

// What one item icon shows. ItemIcons::GenerateItemStarIcon_Gear and its like make one from an item's id.
struct ItemStarIconWithBackgroundViewModel {
    enum class ItemType : int32_t {
        Gear = 0,
        Currency = 1,
        Hero = 2,
        Skins = 3,
        Pet = 4,
        PetFragment = 5,
        Rune = 6,
        Loot = 7,
        Chest = 8,
        PassChest = 9,
        PassVip = 10
    };

    ItemType type = ItemType::Gear;
    int32_t id = 0;  // of the item's config row, or the currency
    engine::SpriteRef bg;
    engine::SpriteRef frame;
    engine::SpriteRef Icon;
    int32_t star = 0;
    CustomDouble currencyCount;  // the amount, of kinds that come in amounts
    CustomDouble count;          // shown in the corner when above 0
    std::string title;           // above the icon, where there is room for it
    // A picture that comes in amounts is drawn at half its sprite's size, unless it keeps the size that it
    // has (customSize) or isn't halved (isNativeSize).
    bool isNativeSize = false;
    bool customSize = false;
    bool isGetTip = false;  // its tip tells how the currency is earned, not how it is spent
    bool showMask = false;
};

}  // namespace game
