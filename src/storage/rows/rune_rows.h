#pragma once
#include "storage/row.h"

// Runes and their mines.
namespace game {

// A rune.
struct DBRuneModel {
    std::string id;
    int32_t configId = 0;
    bool belongHero = false;
    std::string belongHeroId;
    int32_t belongHeroSlot = 0;
    int32_t growExp = 0;
    int32_t level = 0;
    bool lockStatus = false;

    ROW(DBRuneModel, id, configId, belongHero, belongHeroId, belongHeroSlot, growExp, level, lockStatus)
};

// A rune mining place.
struct DBMiningModel {
    int32_t packageId = 0;
    bool active = false;
    std::string lastMiningAsyncTime;
    bool hasFirstMiningTime = false;

    ROW(DBMiningModel, packageId, active, lastMiningAsyncTime, hasFirstMiningTime)
};

}  // namespace game
