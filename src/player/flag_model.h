#pragma once
#include <cstdint>
#include <string>
#include <vector>

#include "app/date_time.h"
#include "player/bit_value_64.h"
#include "player/speed_flag.h"

namespace Torvane::Game {
class PBFlagModel;
}

namespace game {

struct DBFlagModel;

// The bits of FlagModel::badge: what is new behind the buttons of the home screen.
struct BadgeID {
    enum : int32_t {
        HomeButton_PVP_NEW = 1,
        HomeButton_Market_Hero_NEW = 2,
        HomeButton_Market_Equipment_NEW = 3,
        HomeButton_Guild_NEW = 4,
        HomeButton_Player_NEW = 5,
        HomeButton_Equipment_WARNING = 6,
        HomeButton_Equipment_Bar_NEW = 7,
        HomeButton_Pet_NEW = 8,
        HomeButton_Health_NEW = 9,
        HomeButton_Mining_NEW = 10,
        HomeButton_Event_NEW = 11,
        HomeButton_Market_Guild_NEW = 12,
        HomeButton_Adventure_New = 13,
        HomeButton_Market_New = 14,
        HomeButton_History_New = 15,
        HomeButton_FruitMachine_New = 16,
        HomeButton_Book_New = 17,
        HomeButton_Market_Skin_NEW = 18,
        MAX = 63,  // a bound, not a badge
    };
};

// The small marks that features keep about the player from one launch to the next. Features change them
// directly and then ask for the flags to be saved. The stored row and the save record each carry a part of
// them; what neither carries starts anew with the app.
struct FlagModel {
    static constexpr const char* FLAG_MASK = "FlagModel";  // the id of the one stored row

    using SpeedFlag = game::SpeedFlag;

    FlagModel() = default;
    explicit FlagModel(const DBFlagModel& row);
    DBFlagModel ToDBModel() const;

    // --- badges and notices
    BitValue64 badge;  // by BadgeID
    bool isGearShopRefresh = false;
    bool isHeroShopRefresh = false;
    bool isHeroUpgradeRefresh = false;
    bool showNew_Shop = false;
    bool showNew_Mail = false;
    bool showNew_QuestRefresh = false;
    bool getNewGearFlag = false;
    bool hasNewEventFlag = false;
    bool hasNewDailyHealthRecord = false;
    bool guildSignInStatus = false;
    bool guildLotteryNewFlag = false;
    bool hasTriggedAnnouncement = false;
    bool isUnlockDifficulty = false;  // a new difficulty that the map hasn't announced yet
    bool canShowStepAlert = true;
    int32_t PetEvolveBadgeStatus = 0;
    std::vector<std::string> newHeroList;
    std::vector<std::string> starupEnableEquipmentList;
    std::vector<int32_t> newSkinClassList;  // hero classes

    // --- what happened once
    bool showStartingStory_Ever = false;
    bool isRate = false;      // the player was asked to rate the game
    bool isFacebook = false;  // the player was shown the way to our page
    bool isFirstTimeResumeStoreTimer = false;
    bool isOpenFitnessReportBefore = false;
    bool hasEnterTeamPage = false;
    bool hasAdd4Hero_PVE = false;
    bool hasAdd4Hero_PVP = false;
    bool ftueTrackEnable = false;  // analytics of the first hours
    bool ftueTrackFinish = false;
    int64_t stepTestFinishedTime = 0;
    int32_t levelupClickCount = 0;
    std::vector<int32_t> collectedMaprewardsList;

    // --- daily limits; days are keys such as "2021-03-05", empty for never
    std::string watchAdDayForStamina;
    std::string buyStaminaDay;
    int32_t buyStaminaTimes = 0;  // on that day
    std::string sweepDay;
    double records_lastRequestMailTime = -1;
    int64_t enterPVPTime = 0;
    DateTime guildLastSignInTime;
    DateTime guildLastLotteryTime;

    // --- what the player chose last
    SpeedFlag speedValue = SpeedFlag::Origin;
    bool isOpenAutoBattle = false;
    int32_t petShowPetId = 0;  // 0 for none
    bool GearCompareMaxLevelStatus = false;
    bool SkipStepChestAnim = false;

    // --- upgrades of older data that are done
    bool weekQuestCompleteMigrateStatus = false;
    bool talentGroupMigrateStatus = false;
    bool GearMigrateStatus = false;
    bool HeroStarMigrateStatus = false;
    bool Hero16MigrateStatus = false;
    bool GearBookMigrateStatus = false;

    Torvane::Game::PBFlagModel ConvertToProtoBuffer() const;
    // What the record doesn't carry stays as it is.
    void ParseFromProtoBuffer(const Torvane::Game::PBFlagModel& obj);
};

}  // namespace game
