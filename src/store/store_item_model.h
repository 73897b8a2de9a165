#pragma once
#include <cstdint>

#include "engine/draw/sprite.h"
#include "storage/rows/store_rows.h"

namespace Torvane::Game {
class PBStoreItemModel;
}

namespace game {

// What an offer sells, and in which shop. Stored offers go back to their shop by it (see shops.h).
enum class StoreItemType : int32_t {
    Gem = 0,  // no offer: nothing could be drawn for this place
    Hero = 1,
    Equip = 2,
    Gear = 3,
    Currency_Glory = 4,
    Equip_Glory = 5,
    Gear_Glory = 6,
    Currency_Guild = 7,
    Gear_Guild = 8,
    Hero_Guild = 9,
    PetFragment_Glory = 10,
    PetFragment_Guild = 11,
    Currency_Explore = 12,
    Currency_Gacha = 13,
};

// One offer of a shop: its columns are those of the stored row. A limit of purchases below 0 is none.
struct StoreItemModel : DBStoreItemModel {
    StoreItemModel() = default;
    explicit StoreItemModel(const DBStoreItemModel& row) : DBStoreItemModel(row) {}
    explicit StoreItemModel(const Torvane::Game::PBStoreItemModel& record);
    const DBStoreItemModel& ToDBModel() const { return *this; }
    Torvane::Game::PBStoreItemModel ConvertToProtoBuffer() const;

    StoreItemType Type() const { return StoreItemType(type); }
    // So many of it at once.
    bool CanBeBought(int32_t count = 1) const {
        return type != 0 && !soldout && !owned && (count == 1 || purchaseTimes < 0 || count <= purchaseTimes);
    }
    // So many of it were bought.
    void CountDown(int32_t count);
    // Offers another piece of gear for the same price. One that doesn't exist changes nothing.
    void ReplaceGearId(int32_t newId);
    engine::SpriteRef GetSprite() const;
};

}  // namespace game
