#pragma once
#include "storage/row.h"

// The player himself.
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
    std::string sentBackups;  // the marks of the last ones that this phone has made, the newest first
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
        BackupDeviceName, BackupTimeServerUTC, sentBackups, MaxGearpackSlotNum, GearpackBuySlotTimes,
        ToUploadGearStatsData, FitbitToken, staminaLimit, watchAdsCountAtHomeMap, apLimit, apPurchaseCount,
        exploreRefreshCount, newestExploreAreaId, exploreStoreLastRefreshTime, GachaStoreLastRefreshTime,
        claimedBookCollections, ABTestFlag, MaxRunePackageNum, RunePackageExtended, IosAdId, AndroidAdId,
        FbId)
};

}  // namespace game
