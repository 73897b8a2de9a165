#pragma once
#include "storage/row.h"

// Stores, quests, mail, collections and what is going on.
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

// A quest.
struct DBQuestModel {
    int32_t Id = 0;
    std::string lastSysncTime;
    double currentProgress = 0;
    int32_t questState = 0;
    int32_t challengeStageId = 0;  // the stage that the quest asks for

    ROW(DBQuestModel, Id, lastSysncTime, currentProgress, questState, challengeStageId)
};

// A mail. The date is a text for display; dateBinary is the date itself.
struct DBMailModel {
    std::string UUID;
    std::string id;  // the same as UUID
    std::string title;
    std::string date;
    int64_t dateBinary = 0;
    bool collected = false;
    std::string body;
    std::string rewords;   // JSON
    std::string mailType;  // by name; a reward when empty
    std::string guildID;

    ROW(DBMailModel, UUID, id, title, date, dateBinary, collected, body, rewords, mailType, guildID)
};

// A reward of the first days.
struct DBNewbeeRewardModel {
    std::string uuid;
    std::string collectableTime;
    bool isCollected = false;
    int32_t id = 0;

    ROW(DBNewbeeRewardModel, uuid, collectableTime, isCollected, id)
};

// A page of the gear book that was collected.
struct DBGearBookModel {
    int32_t Id = 0;
    int32_t BookId = 0;

    static DBGearBookModel ConvertToDBModel(int32_t id) { return {id, id}; }

    ROW(DBGearBookModel, Id, BookId)
};

// A book quest that was finished.
struct DBBookQuestModel {
    int32_t Id = 0;
    int32_t QuestId = 0;

    static DBBookQuestModel ConvertToDBModel(int32_t id) { return {id, id}; }

    ROW(DBBookQuestModel, Id, QuestId)
};

// An avatar that the player may choose; the key is its place in his list.
struct DBPlayerAvataModel {
    int32_t Key = 0;
    int32_t AvataId = 0;

    static DBPlayerAvataModel ConvertToDBModel(int32_t key, int32_t id) { return {key, id}; }

    ROW(DBPlayerAvataModel, Key, AvataId)
};

// An expedition.
struct DBExploreTaskModel {
    int32_t exploreId = 0;
    int32_t areaId = 0;
    double completeTime = 0;
    int32_t rewardLevel = 0;
    std::string heroList;  // ids with commas between them

    ROW(DBExploreTaskModel, exploreId, areaId, completeTime, rewardLevel, heroList)
};

// A stage of the dark rush.
struct DBDarkRushModel {
    int32_t stageID = 0;
    int32_t openGroupNumber = 0;
    int32_t buffID = 0;
    std::string asyncTime;
    int32_t currentChallengeTime = 0;
    int32_t historyRecoard = 0;

    ROW(DBDarkRushModel, stageID, openGroupNumber, buffID, asyncTime, currentChallengeTime, historyRecoard)
};

// One place of a dark rush team.
struct DBDarkRushHeroFormationModel {
    std::string id;
    int32_t stageID = 0;
    int32_t groupOrder = 0;
    int32_t slotOrder = 0;
    std::string heroId;

    ROW(DBDarkRushHeroFormationModel, id, stageID, groupOrder, slotOrder, heroId)
};

}  // namespace game
