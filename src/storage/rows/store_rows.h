#pragma once
#include "storage/row.h"

// Shops and fruit machines.
namespace game {

// An offer in a store.
struct DBStoreItemModel {
    uint32_t Id = 0;
    int32_t type = 0;
    bool owned = false;
    bool soldout = false;
    int32_t itemID = 0;
    std::string title;
    std::string power;
    int32_t currencyID = 0;
    int32_t price = 0;
    int32_t commondityNum = 0;
    int32_t purchaseTimes = 0;
    double sellPercentage = 0;
    std::string spriteName;
    int32_t packageID = 0;

    ROW(DBStoreItemModel, Id, type, owned, soldout, itemID, title, power, currencyID, price, commondityNum,
        purchaseTimes, sellPercentage, spriteName, packageID)
};

// A chest of skins on offer.
struct DBStoreSkinModel {
    uint32_t Id = 0;
    std::string packageId;

    ROW(DBStoreSkinModel, Id, packageId)
};

// A fruit machine.
struct DBFruitMachineModel {
    int32_t machineId = 0;
    std::string lastAsyncTime;
    int32_t purchaseTime = 0;
    int32_t rewardPoints = 0;
    int32_t guaranteeTime = 0;
    int32_t poolState = 0;

    ROW(DBFruitMachineModel, machineId, lastAsyncTime, purchaseTime, rewardPoints, guaranteeTime, poolState)
};

// Something that a machine has given and that waits to be collected.
struct DBFruitMachineBagModel {
    int32_t bagOrder = 0;
    int32_t itemType = 0;
    double itemCount = 0;
    int32_t itemId = 0;

    ROW(DBFruitMachineBagModel, bagOrder, itemType, itemCount, itemId)
};

// One slot of a machine; the key is the machine times 100 and the slot.
struct DBFruitMachineItemModel {
    int32_t machineItemId = 0;
    bool emptyState = false;
    int32_t randomItemId = 0;
    bool collectedRandom = false;

    ROW(DBFruitMachineItemModel, machineItemId, emptyState, randomItemId, collectedRandom)
};

}  // namespace game
