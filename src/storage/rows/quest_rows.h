#pragma once
#include "storage/row.h"

// Quests, the season pass, the first days and the collection book.
namespace game {

// A quest.
struct DBQuestModel {
    int32_t Id = 0;
    std::string lastSysncTime;
    double currentProgress = 0;
    int32_t questState = 0;
    int32_t challengeStageId = 0;  // the stage that the quest asks for

    ROW(DBQuestModel, Id, lastSysncTime, currentProgress, questState, challengeStageId)
};

// The season pass.
struct DBPassModel {
    std::string Id = "DBPassModel";
    int32_t seasonId = 0;
    int32_t groupId = 0;
    std::string startTime;
    std::string endTime;
    std::string syncTime;
    int32_t point = 0;
    bool isVip = false;
    std::string rewards;  // key:value with commas between them

    ROW(DBPassModel, Id, seasonId, groupId, startTime, endTime, syncTime, point, isVip, rewards)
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

}  // namespace game
