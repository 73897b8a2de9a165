#pragma once
#include "player/flag_model.h"
#include "storage/row.h"

// What the player has chosen, what he has been shown, and other marks about him.
namespace game {

// Marks and small numbers that belong to nothing else. Lists are JSON arrays, days are written as 2026-12-22.
struct DBFlagModel {
    std::string ID = "FlagModel";
    std::string newHeroList;
    std::string starupEnableEquipmentList;
    std::string collectedMaprewardsList;
    bool getNewGearFlag = false;
    bool isGearShopRefresh = false;
    bool isHeroShopRefresh = false;
    bool isHeroUpgradeRefresh = false;  // unused, as the next one
    bool isHeroStarlevelUpgradeRefresh = false;
    double lastRequestMailTime = 0;  // -1 for never
    bool showNew_QuestRefresh = false;
    bool showStartingStory_Ever = false;
    bool isFacebookFeedback = false;
    bool isRateFeedback = false;
    bool isUnlockDifficulty = false;
    bool isFirstTimeResumeStoreTimer = false;
    bool isOpenFitnessReportBefore = false;
    int32_t petShowPetId = 0;  // the pet on the home map, or 0
    int64_t stepTestFinishedTime = 0;
    int32_t stepTutorialABTest = 0;  // unused
    std::string watchAdDayForStamina;
    int32_t buyStaminaTimes = 0;
    std::string buyStaminaDay;
    std::string sweepDay;
    bool hasEnterTeamPage = false;
    bool hasAdd4Hero_PVE = false;
    bool hasAdd4Hero_PVP = false;
    bool hasTriggedAnnouncement = false;
    std::string speedValue;  // of battles, by name
    int64_t badge = 0;       // one bit for each mark of something new
    int64_t enterPVPTime = 0;
    bool isOpenAutoBattle = false;
    int32_t levelupClickCount = 0;
    bool hasNewEventFlag = false;
    std::string lastGuildSignInTime;
    bool weekQuestCompleteMigrateStatus = false;
    std::string lastGuildLotteryTime;
    bool hasNewDailyHealthRecord = false;
    std::string lastMiningAsyncTime;  // unused, as the next one
    std::string lastMiningWatchAdsTime;
    std::string newSkinClassList;
    bool talentGroupMigrateStatus = false;
    bool gearMigrateStatus = false;
    bool gearCompareMaxLevelStatus = false;
    bool ftueTrackEnable = false;
    bool ftueTrackFinish = false;
    bool heroStarMigrateStatus = false;
    bool hero16MigrateStatus = false;
    bool GearBookMigrateStatus = false;
    bool SkipStepChestAnim = false;
    int32_t PetEvolveBadgeStatus = 0;

    ROW(DBFlagModel, ID, newHeroList, starupEnableEquipmentList, collectedMaprewardsList, getNewGearFlag,
        isGearShopRefresh, isHeroShopRefresh, isHeroUpgradeRefresh, isHeroStarlevelUpgradeRefresh,
        lastRequestMailTime, showNew_QuestRefresh, showStartingStory_Ever, isFacebookFeedback, isRateFeedback,
        isUnlockDifficulty, isFirstTimeResumeStoreTimer, isOpenFitnessReportBefore, petShowPetId,
        stepTestFinishedTime, stepTutorialABTest, watchAdDayForStamina, buyStaminaTimes, buyStaminaDay,
        sweepDay, hasEnterTeamPage, hasAdd4Hero_PVE, hasAdd4Hero_PVP, hasTriggedAnnouncement, speedValue,
        badge, enterPVPTime, isOpenAutoBattle, levelupClickCount, hasNewEventFlag, lastGuildSignInTime,
        weekQuestCompleteMigrateStatus, lastGuildLotteryTime, hasNewDailyHealthRecord, lastMiningAsyncTime,
        lastMiningWatchAdsTime, newSkinClassList, talentGroupMigrateStatus, gearMigrateStatus,
        gearCompareMaxLevelStatus, ftueTrackEnable, ftueTrackFinish, heroStarMigrateStatus,
        hero16MigrateStatus, GearBookMigrateStatus, SkipStepChestAnim, PetEvolveBadgeStatus)
};

// The settings.
struct DBSettingModel {
    std::string ID = "SettingModel";
    bool isEnableShopRefreshNotification = false;
    bool isEnableTechnologyRefreshNotification = false;
    bool isEnableStepRefreshNotification = false;
    bool isEnablePowerFullNotification = false;
    bool isEnableMapRewardNotification = false;
    bool isEnableDailyQuestNotification = false;
    std::string isEnableDailyHealthNotificationsJsonString;  // by quest
    int32_t EnergyTipsTimeNotification = 0;
    bool isFacebookLinked = false;
    bool isGameCenterLinked = false;
    bool isGooglePlayLinked = false;
    bool isAppleLinked = false;
    bool isFacebookLiked = false;
    bool isRated = false;
    std::string BGM;      // by name
    int32_t BGMType = 0;  // how loud, as SoundType
    int32_t SoundType = 0;

    ROW(DBSettingModel, ID, isEnableShopRefreshNotification, isEnableTechnologyRefreshNotification,
        isEnableStepRefreshNotification, isEnablePowerFullNotification, isEnableMapRewardNotification,
        isEnableDailyQuestNotification, isEnableDailyHealthNotificationsJsonString,
        EnergyTipsTimeNotification, isFacebookLinked, isGameCenterLinked, isGooglePlayLinked, isAppleLinked,
        isFacebookLiked, isRated, BGM, BGMType, SoundType)
};

// The language that the player plays in.
struct DBUserLanguageModel {
    std::string tableID = "LanguageModel";
    std::string Abbreviation;
    std::string Name;

    ROW(DBUserLanguageModel, tableID, Abbreviation, Name)
};

// What the player has been shown. A new player needs no migration.
struct DBTutorialModel {
    std::string Id = "65535";
    bool TutorialFinished = false;
    int32_t TutorialChapter = 101;
    int32_t TutorialStep = 0;
    bool TutorialPart2Finished = false;
    bool TutorialTalentFinished = false;
    bool TutorialShopFinished = false;
    bool TutorialTournamentFinished = false;
    bool TutorialMiningFinished = false;
    std::string ExceptionCompleteIds;  // JSON, as the next one
    std::string ExceptionNotNeedRunBeginingIds;
    bool EnergyRewardFinished = false;
    bool TutorialLootFinished = false;
    bool TutorialNewBirdFinished = false;
    bool TutorialChangeTeamFinished = false;
    bool TutorialChangeTeamEnable = false;
    bool MiragateVersion312 = true;
    bool MigrateVersion413 = true;

    ROW(DBTutorialModel, Id, TutorialFinished, TutorialChapter, TutorialStep, TutorialPart2Finished,
        TutorialTalentFinished, TutorialShopFinished, TutorialTournamentFinished, TutorialMiningFinished,
        ExceptionCompleteIds, ExceptionNotNeedRunBeginingIds, EnergyRewardFinished, TutorialLootFinished,
        TutorialNewBirdFinished, TutorialChangeTeamFinished, TutorialChangeTeamEnable, MiragateVersion312,
        MigrateVersion413)
};

}  // namespace game
