#pragma once
#include "storage/row.h"

// Good habits and talents.
namespace game {

// A daily health quest; its records are Base64 of their saves.
struct DBDailyHealthModel {
    int32_t configId = 0;
    std::string todayRewardModelProtoString;
    std::string lastRewardModelProtoString;
    std::string asyncTime;
    double startHourInDay = 0;
    double endHourInDay = 0;
    double coldDownNeedSeconds = 0;
    double coldDownActiveSeconds = 0;
    std::string lastColdDownCheckTime;
    bool newFlag = false;        // it could be done at once when it came
    std::string lastConfigTime;  // when the player last chose its hours

    ROW(DBDailyHealthModel, configId, todayRewardModelProtoString, lastRewardModelProtoString, asyncTime,
        startHourInDay, endHourInDay, coldDownNeedSeconds, coldDownActiveSeconds, lastColdDownCheckTime,
        newFlag, lastConfigTime)
};

// A talent.
struct DBTechModel {
    int32_t id = 0;
    int32_t level = 0;

    ROW(DBTechModel, id, level)
};

// The open group of talents of a tier: `level` is 1 for the ordinary one, 2 for the senior one.
struct DBTechGroupModel {
    int32_t id = 0;
    bool isCurrent = false;
    int32_t level = 0;

    ROW(DBTechGroupModel, id, isCurrent, level)
};

}  // namespace game
