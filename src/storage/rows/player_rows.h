#pragma once
#include "storage/row.h"

// The player himself, his wallet, steps, talents and stages.
namespace game {

// The player, apart from everything that has a table of its own.
struct DBUserModel {
    std::string Id;
    std::string shortId;
    std::string deviceToken;
    std::string dataVersion;  // the app version that the data was brought up to
    std::string swrveUserId;  // unused, as m_CurrencyProperty and m_unlockEquipID
    std::string createTime;
    std::string userName;
    std::string userProfileImage;  // the name of his avatar
    int32_t userLevel = 0;
    int32_t activeExp = 0;
    std::string m_BindedSNSUsers;  // JSON, as the next one
    std::string m_BindedSNSPlantforms;
    std::string m_CurrencyProperty;
    std::string ownedSkins;  // ids, each followed by |
    int32_t lastSelectedDifficulty = 0;
    int32_t unlockedMaxDifficulty = 0;
    int32_t m_unlockEquipID = 0;
    std::string BackupDeviceModel;  // of the last backup on the server
    std::string BackupDeviceName;
    std::string BackupTimeServerUTC;
    int32_t MaxGearpackSlotNum = 0;
    int32_t GearpackBuySlotTimes = 0;
    bool ToUploadGearStatsData = false;  // DBGearStatsModel waits for the server
    std::string FitbitToken;
    int32_t staminaLimit = 0;
    int32_t watchAdsCountAtHomeMap = 0;
    int32_t apLimit = 0;  // of the points that expeditions cost
    int32_t apPurchaseCount = 0;
    int32_t exploreRefreshCount = 0;
    int32_t newestExploreAreaId = 0;
    std::string exploreStoreLastRefreshTime;
    std::string GachaStoreLastRefreshTime;
    std::string claimedBookCollections;  // ids, each followed by |
    int32_t ABTestFlag = 0;              // his test group
    int32_t MaxRunePackageNum = 0;
    int32_t RunePackageExtended = 0;
    std::string IosAdId;
    std::string AndroidAdId;
    std::string FbId;

    ROW(DBUserModel, Id, shortId, deviceToken, dataVersion, swrveUserId, createTime, userName,
        userProfileImage, userLevel, activeExp, m_BindedSNSUsers, m_BindedSNSPlantforms, m_CurrencyProperty,
        ownedSkins, lastSelectedDifficulty, unlockedMaxDifficulty, m_unlockEquipID, BackupDeviceModel,
        BackupDeviceName, BackupTimeServerUTC, MaxGearpackSlotNum, GearpackBuySlotTimes,
        ToUploadGearStatsData, FitbitToken, staminaLimit, watchAdsCountAtHomeMap, apLimit, apPurchaseCount,
        exploreRefreshCount, newestExploreAreaId, exploreStoreLastRefreshTime, GachaStoreLastRefreshTime,
        claimedBookCollections, ABTestFlag, MaxRunePackageNum, RunePackageExtended, IosAdId, AndroidAdId,
        FbId)
};

// One currency of the wallet.
struct DBCurrencyQuantity {
    int32_t currencyId = 0;
    double earned = 0;
    double spent = 0;

    ROW(DBCurrencyQuantity, currencyId, earned, spent)
};

// How often the storage of a currency on the level map was extended.
struct DBCurrencyCollectionExtendModel {
    int32_t currencyID = 0;
    int32_t extendCount = 0;

    ROW(DBCurrencyCollectionExtendModel, currencyID, extendCount)
};

// What a stage group has produced of a currency; its key is both ids with _ between them.
struct DBCurrencyGeneratorModel {
    std::string id;
    int32_t stageGroupId = 0;
    int32_t currencyId = 0;
    double storedCount = 0;

    ROW(DBCurrencyGeneratorModel, id, stageGroupId, currencyId, storedCount)
};

// How far something that comes back with time has come.
struct DBTimerRecordModel {
    int32_t type = 0;
    double needSeconds = 0;    // of the current period
    double activeSeconds = 0;  // of these, how many have passed
    double checkTime = 0;      // when that was worked out, in Unix seconds

    ROW(DBTimerRecordModel, type, needSeconds, activeSeconds, checkTime)
};

// A field that steps are converted on.
struct DBConvertFieldModel {
    int32_t id = 0;
    int32_t convertId = 0;

    ROW(DBConvertFieldModel, id, convertId)
};

// One day of steps; the key is the day, as 2026-12-22.
struct DBStepActivity {
    std::string date;
    int32_t totalSteps = 0;
    int32_t usedSteps = 0;              // converted or spent
    int32_t collectedRewardLevels = 0;  // one bit for each conversion field
    double energyRate = 0;
    int32_t syncOption = 0;
    double calorie = 0;
    double BMI = 0;
    double healthValue = 0;

    ROW(DBStepActivity, date, totalSteps, usedSteps, collectedRewardLevels, energyRate, syncOption, calorie,
        BMI, healthValue)
};

// A source of steps.
struct DBSyncModel {
    int32_t option = 0;
    int32_t state = 0;
    bool isCurrent = false;

    ROW(DBSyncModel, option, state, isCurrent)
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

// A stage that was passed.
struct DBStageModel {
    int32_t stageId = 0;
    int32_t starCount = 0;
    int32_t sweepCount = 0;
    int32_t starId1 = 0;  // the condition that earned the star, or 0
    int32_t starId2 = 0;
    int32_t starId3 = 0;

    ROW(DBStageModel, stageId, starCount, sweepCount, starId1, starId2, starId3)
};

// Where the player stands within a difficulty.
struct DBDifficultyModel {
    int32_t difficulty = 0;
    int32_t lastSelectedGroupId = 0;
    int32_t maxStageId = 0;
    int32_t currentStageId = 0;

    ROW(DBDifficultyModel, difficulty, lastSelectedGroupId, maxStageId, currentStageId)
};

// Body data. There is only one row.
struct DBPersonalHealthyDataModel {
    FixedKey<10086> DATA_ID;
    int64_t Date = 0;  // ticks, with the kind of date in the two highest bits
    int32_t Gender = 0;
    double Cm = 0;
    double Ft = 0;
    double Kg = 0;
    double LBS = 0;

    ROW(DBPersonalHealthyDataModel, DATA_ID, Date, Gender, Cm, Ft, Kg, LBS)
};

// The watch chests of a day.
struct DBAppleWatchBoxModel {
    std::string date;
    int32_t claimedCount = 0;

    ROW(DBAppleWatchBoxModel, date, claimedCount)
};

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

// A social account that is bound to the player.
struct DBUserSocialProfileModel {
    std::string id;
    int32_t platform = 0;
    std::string email;
    std::string gender;
    std::string userName;
    std::string picture;

    ROW(DBUserSocialProfileModel, id, platform, email, gender, userName, picture)
};

// The language that the player plays in.
struct DBUserLanguageModel {
    std::string tableID = "LanguageModel";
    std::string Abbreviation;
    std::string Name;

    ROW(DBUserLanguageModel, tableID, Abbreviation, Name)
};

// Unused; every player file has the table.
struct DBKVPair {
    std::string key;
    std::string value;

    ROW(DBKVPair, key, value)
};

// Something that is counted only once for each player.
struct DBAnalyticsModel {
    uint32_t Id = 0;
    int32_t flagType = 0;
    bool flagValue = false;

    ROW(DBAnalyticsModel, Id, flagType, flagValue)
};

}  // namespace game
