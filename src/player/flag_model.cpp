#include "player/flag_model.h"

#include "app/app_clock.h"
#include "app/enum_extension.h"
#include "app/json_lists.h"
#include "proto/player_records.pb.h"
#include "storage/rows/state_rows.h"

namespace game {
FlagModel::FlagModel(const DBFlagModel& row) {
    newHeroList = ReadJsonTexts(row.newHeroList);
    starupEnableEquipmentList = ReadJsonTexts(row.starupEnableEquipmentList);
    collectedMaprewardsList = ReadJsonIds(row.collectedMaprewardsList);
    getNewGearFlag = row.getNewGearFlag;
    isGearShopRefresh = row.isGearShopRefresh;
    isHeroShopRefresh = row.isHeroShopRefresh;
    isRate = row.isRateFeedback;
    isFacebook = row.isFacebookFeedback;
    isUnlockDifficulty = row.isUnlockDifficulty;
    isFirstTimeResumeStoreTimer = row.isFirstTimeResumeStoreTimer;
    isOpenFitnessReportBefore = row.isOpenFitnessReportBefore;
    showNew_QuestRefresh = row.showNew_QuestRefresh;
    showStartingStory_Ever = row.showStartingStory_Ever;
    records_lastRequestMailTime = row.lastRequestMailTime;
    stepTestFinishedTime = row.stepTestFinishedTime;
    watchAdDayForStamina = row.watchAdDayForStamina;
    buyStaminaTimes = row.buyStaminaTimes;
    buyStaminaDay = row.buyStaminaDay;
    sweepDay = row.sweepDay;
    hasEnterTeamPage = row.hasEnterTeamPage;
    hasAdd4Hero_PVE = row.hasAdd4Hero_PVE;
    hasAdd4Hero_PVP = row.hasAdd4Hero_PVP;
    speedValue = EnumExtension::ToEnum(row.speedValue, SpeedFlag::Origin);
    hasTriggedAnnouncement = row.hasTriggedAnnouncement;
    badge.value = row.badge;
    enterPVPTime = row.enterPVPTime;
    isOpenAutoBattle = row.isOpenAutoBattle;
    hasNewEventFlag = row.hasNewEventFlag;
    levelupClickCount = row.levelupClickCount;
    guildLastSignInTime = DateTime::ParseOrMin(row.lastGuildSignInTime);
    guildLastLotteryTime = DateTime::ParseOrMin(row.lastGuildLotteryTime);
    petShowPetId = row.petShowPetId;
    hasNewDailyHealthRecord = row.hasNewDailyHealthRecord;
    weekQuestCompleteMigrateStatus = row.weekQuestCompleteMigrateStatus;
    newSkinClassList = ReadJsonIds(row.newSkinClassList);
    talentGroupMigrateStatus = row.talentGroupMigrateStatus;
    GearMigrateStatus = row.gearMigrateStatus;
    GearCompareMaxLevelStatus = row.gearCompareMaxLevelStatus;
    ftueTrackEnable = row.ftueTrackEnable;
    ftueTrackFinish = row.ftueTrackFinish;
    HeroStarMigrateStatus = row.heroStarMigrateStatus;
    Hero16MigrateStatus = row.hero16MigrateStatus;
    GearBookMigrateStatus = row.GearBookMigrateStatus;
    SkipStepChestAnim = row.SkipStepChestAnim;
    PetEvolveBadgeStatus = row.PetEvolveBadgeStatus;
}

DBFlagModel FlagModel::ToDBModel() const {
    DBFlagModel row;
    row.ID = FLAG_MASK;
    row.newHeroList = WriteJsonTexts(newHeroList);
    row.starupEnableEquipmentList = WriteJsonTexts(starupEnableEquipmentList);
    row.collectedMaprewardsList = WriteJsonIds(collectedMaprewardsList);
    row.getNewGearFlag = getNewGearFlag;
    row.isGearShopRefresh = isGearShopRefresh;
    row.isHeroShopRefresh = isHeroShopRefresh;
    row.isRateFeedback = isRate;
    row.isFacebookFeedback = isFacebook;
    row.isUnlockDifficulty = isUnlockDifficulty;
    row.isFirstTimeResumeStoreTimer = isFirstTimeResumeStoreTimer;
    row.isOpenFitnessReportBefore = isOpenFitnessReportBefore;
    row.showNew_QuestRefresh = showNew_QuestRefresh;
    row.showStartingStory_Ever = showStartingStory_Ever;
    row.lastRequestMailTime = records_lastRequestMailTime;
    row.stepTestFinishedTime = stepTestFinishedTime;
    row.watchAdDayForStamina = watchAdDayForStamina;
    row.buyStaminaTimes = buyStaminaTimes;
    row.buyStaminaDay = buyStaminaDay;
    row.sweepDay = sweepDay;
    row.hasEnterTeamPage = hasEnterTeamPage;
    row.hasAdd4Hero_PVE = hasAdd4Hero_PVE;
    row.hasAdd4Hero_PVP = hasAdd4Hero_PVP;
    row.speedValue = EnumExtension::ToNameString(speedValue);
    row.hasTriggedAnnouncement = hasTriggedAnnouncement;
    row.badge = badge.value;
    row.enterPVPTime = enterPVPTime;
    row.isOpenAutoBattle = isOpenAutoBattle;
    row.hasNewEventFlag = hasNewEventFlag;
    row.levelupClickCount = levelupClickCount;
    row.lastGuildSignInTime = AppClock::FormatDateTimeToString(guildLastSignInTime);
    row.lastGuildLotteryTime = AppClock::FormatDateTimeToString(guildLastLotteryTime);
    row.petShowPetId = petShowPetId;
    row.hasNewDailyHealthRecord = hasNewDailyHealthRecord;
    row.weekQuestCompleteMigrateStatus = weekQuestCompleteMigrateStatus;
    row.newSkinClassList = WriteJsonIds(newSkinClassList);
    row.talentGroupMigrateStatus = talentGroupMigrateStatus;
    row.gearMigrateStatus = GearMigrateStatus;
    row.gearCompareMaxLevelStatus = GearCompareMaxLevelStatus;
    row.ftueTrackEnable = ftueTrackEnable;
    row.ftueTrackFinish = ftueTrackFinish;
    row.heroStarMigrateStatus = HeroStarMigrateStatus;
    row.hero16MigrateStatus = Hero16MigrateStatus;
    row.GearBookMigrateStatus = GearBookMigrateStatus;
    row.SkipStepChestAnim = SkipStepChestAnim;
    row.PetEvolveBadgeStatus = PetEvolveBadgeStatus;
    return row;
}

Torvane::Game::PBFlagModel FlagModel::ConvertToProtoBuffer() const {
    Torvane::Game::PBFlagModel pb;
    pb.mutable_new_hero_list()->Assign(newHeroList.begin(), newHeroList.end());
    pb.mutable_starup_enable_equipment_list()->Assign(starupEnableEquipmentList.begin(),
                                                      starupEnableEquipmentList.end());
    pb.mutable_collected_map_rewards_list()->Assign(collectedMaprewardsList.begin(),
                                                    collectedMaprewardsList.end());
    pb.set_get_new_gear_flag(getNewGearFlag);
    pb.set_is_gear_shop_refresh(isGearShopRefresh);
    pb.set_is_hero_shop_refresh(isHeroShopRefresh);
    pb.set_is_hero_upgrade_refresh(isHeroUpgradeRefresh);
    pb.set_show_new_shop(showNew_Shop);
    pb.set_show_new_mail(showNew_Mail);
    pb.set_show_starting_story_ever(showStartingStory_Ever);
    pb.set_records_last_request_mail_time(records_lastRequestMailTime);
    pb.set_step_test_finished_time(stepTestFinishedTime);
    pb.set_watch_ad_day_for_stamina(watchAdDayForStamina);
    pb.set_buy_stamina_times(buyStaminaTimes);
    pb.set_buy_stamina_day(buyStaminaDay);
    pb.set_sweep_day(sweepDay);
    pb.set_speed_value(std::string(EnumExtension::ToNameString(speedValue)));
    pb.set_badge(badge.value);
    pb.set_enter_pvp_time(enterPVPTime);
    pb.set_is_open_auto_battle(isOpenAutoBattle);
    pb.set_has_new_event_flag(hasNewEventFlag);
    pb.set_last_guild_sign_in_time(AppClock::FormatDateTimeToString(guildLastSignInTime));
    pb.set_last_guild_lottery_time(AppClock::FormatDateTimeToString(guildLastLotteryTime));
    pb.set_show_pet_id(petShowPetId);
    pb.set_has_new_daily_health_record(hasNewDailyHealthRecord);
    pb.set_week_quest_complete_migrate_status(weekQuestCompleteMigrateStatus);
    pb.mutable_new_skin_class_list()->Assign(newSkinClassList.begin(), newSkinClassList.end());
    pb.set_talent_group_migrate_status(talentGroupMigrateStatus);
    pb.set_gear_migrate_status(GearMigrateStatus);
    pb.set_gear_compare_max_level_status(GearCompareMaxLevelStatus);
    pb.set_ftue_track_enable(ftueTrackEnable);
    pb.set_ftue_track_finish(ftueTrackFinish);
    pb.set_hero_star_migrate_status(HeroStarMigrateStatus);
    pb.set_hero_16_migrate_status(Hero16MigrateStatus);
    pb.set_gear_book_migrate_status(GearBookMigrateStatus);
    pb.set_skip_step_chest_anim(SkipStepChestAnim);
    return pb;
}

void FlagModel::ParseFromProtoBuffer(const Torvane::Game::PBFlagModel& obj) {
    newHeroList.assign(obj.new_hero_list().begin(), obj.new_hero_list().end());
    starupEnableEquipmentList.assign(obj.starup_enable_equipment_list().begin(),
                                     obj.starup_enable_equipment_list().end());
    collectedMaprewardsList.assign(obj.collected_map_rewards_list().begin(),
                                   obj.collected_map_rewards_list().end());
    getNewGearFlag = obj.get_new_gear_flag();
    isGearShopRefresh = obj.is_gear_shop_refresh();
    isHeroShopRefresh = obj.is_hero_shop_refresh();
    isHeroUpgradeRefresh = obj.is_hero_upgrade_refresh();
    showNew_Shop = obj.show_new_shop();
    showNew_Mail = obj.show_new_mail();
    showStartingStory_Ever = obj.show_starting_story_ever();
    records_lastRequestMailTime = obj.records_last_request_mail_time();
    stepTestFinishedTime = obj.step_test_finished_time();
    watchAdDayForStamina = obj.watch_ad_day_for_stamina();
    buyStaminaTimes = obj.buy_stamina_times();
    buyStaminaDay = obj.buy_stamina_day();
    sweepDay = obj.sweep_day();
    speedValue = EnumExtension::ToEnum(obj.speed_value(), SpeedFlag::Origin);
    badge.value = obj.badge();
    enterPVPTime = obj.enter_pvp_time();
    isOpenAutoBattle = obj.is_open_auto_battle();
    hasNewEventFlag = obj.has_new_event_flag();
    if (!obj.last_guild_sign_in_time().empty())
        guildLastSignInTime = DateTime::ParseOrMin(obj.last_guild_sign_in_time());
    if (!obj.last_guild_lottery_time().empty())
        guildLastLotteryTime = DateTime::ParseOrMin(obj.last_guild_lottery_time());
    petShowPetId = obj.show_pet_id();
    hasNewDailyHealthRecord = obj.has_new_daily_health_record();
    weekQuestCompleteMigrateStatus = obj.week_quest_complete_migrate_status();
    newSkinClassList.assign(obj.new_skin_class_list().begin(), obj.new_skin_class_list().end());
    talentGroupMigrateStatus = obj.talent_group_migrate_status();
    GearMigrateStatus = obj.gear_migrate_status();
    GearCompareMaxLevelStatus = obj.gear_compare_max_level_status();
    ftueTrackEnable = obj.ftue_track_enable();
    ftueTrackFinish = obj.ftue_track_finish();
    HeroStarMigrateStatus = obj.hero_star_migrate_status();
    Hero16MigrateStatus = obj.hero_16_migrate_status();
    GearBookMigrateStatus = obj.gear_book_migrate_status();
    SkipStepChestAnim = obj.skip_step_chest_anim();
}

}  // namespace game
