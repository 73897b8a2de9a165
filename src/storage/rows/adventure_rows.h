#pragma once
#include "storage/row.h"

// Journeys, the dark rush and the tournament.
namespace game {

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

// The player in the tournament.
struct DBTournamentModel {
    std::string Id = "DBTournamentModel";
    std::string currentSeasonID;
    std::string currentBracketID;
    std::string asyncTime;
    double victoryCount = 0;
    double defeatCount = 0;
    int32_t refreshTimes = 0;
    int32_t attackTimes = 0;
    bool isRefreshGroryStore = false;
    double maxPower = 0;

    ROW(DBTournamentModel, Id, currentSeasonID, currentBracketID, asyncTime, victoryCount, defeatCount,
        refreshTimes, attackTimes, isRefreshGroryStore, maxPower)
};

}  // namespace game
