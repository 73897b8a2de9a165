/*
 * Carries the player's flags between three forms: the model in memory, the database row and the
 * protobuf record. The row is the hub: the record is made from a row, and reading a record starts
 * from the row of the present flags. Plain flags pass through one shared list of pairs, while
 * lists, times and the speed are converted by hand. A few flags exist in the record but not in the
 * row, and others only in the row.
 */
#include "player/flag_model.h"

#include "app/app_clock.h"
#include "app/enum_extension.h"
#include "app/json_lists.h"
#include "proto/player_records.pb.h"
#include "storage/record_copy.h"
#include "storage/rows/settings_rows.h"

namespace game {
namespace {

using Torvane::Game::PBFlagModel;

// The record has lists where the row has texts, and lacks what concerns only this phone.
const RecordCopy<DBFlagModel, PBFlagModel> FLAG_RECORD({
    {"lastRequestMailTime", "records_last_request_mail_time"},
    {"petShowPetId", "show_pet_id"},
    {"newHeroList", ""},
    {"starupEnableEquipmentList", ""},
    {"collectedMaprewardsList", ""},
    {"newSkinClassList", ""},
    {"ID", ""},
    {"isHeroStarlevelUpgradeRefresh", ""},
    {"showNew_QuestRefresh", ""},
    {"isFacebookFeedback", ""},
    {"isRateFeedback", ""},
    {"isUnlockDifficulty", ""},
    {"isFirstTimeResumeStoreTimer", ""},
    {"isOpenFitnessReportBefore", ""},
    {"stepTutorialABTest", ""},
    {"hasEnterTeamPage", ""},
    {"hasAdd4Hero_PVE", ""},
    {"hasAdd4Hero_PVP", ""},
    {"hasTriggedAnnouncement", ""},
    {"levelupClickCount", ""},
    {"PetEvolveBadgeStatus", ""},
});

// Calls the function with each flag that the row holds as it is, and its column.
template <class Flags, class Row, class Function>
void VisitColumns(Flags& flags, Row& row, Function visit) {
    // One list serves both directions, so reading and writing can't drift apart. A new flag that
    // the row holds unchanged needs a line here; without it the flag would be neither saved nor
    // loaded.
    visit(flags.getNewGearFlag, row.getNewGearFlag);
    visit(flags.isGearShopRefresh, row.isGearShopRefresh);
    visit(flags.isHeroShopRefresh, row.isHeroShopRefresh);
    // Some names differ between model and row, here and in the next line, so pair them with care.
    visit(flags.isRate, row.isRateFeedback);
    visit(flags.isFacebook, row.isFacebookFeedback);
    visit(flags.isUnlockDifficulty, row.isUnlockDifficulty);
    visit(flags.isFirstTimeResumeStoreTimer, row.isFirstTimeResumeStoreTimer);
    visit(flags.isOpenFitnessReportBefore, row.isOpenFitnessReportBefore);
    visit(flags.showNew_QuestRefresh, row.showNew_QuestRefresh);
    visit(flags.showStartingStory_Ever, row.showStartingStory_Ever);
    visit(flags.records_lastRequestMailTime, row.lastRequestMailTime);
    visit(flags.stepTestFinishedTime, row.stepTestFinishedTime);
    visit(flags.watchAdDayForStamina, row.watchAdDayForStamina);
    visit(flags.buyStaminaTimes, row.buyStaminaTimes);
    visit(flags.buyStaminaDay, row.buyStaminaDay);
    visit(flags.sweepDay, row.sweepDay);
    visit(flags.hasEnterTeamPage, row.hasEnterTeamPage);
    visit(flags.hasAdd4Hero_PVE, row.hasAdd4Hero_PVE);
    visit(flags.hasAdd4Hero_PVP, row.hasAdd4Hero_PVP);
    visit(flags.hasTriggedAnnouncement, row.hasTriggedAnnouncement);
    // The badge is an object in the model; the row keeps just its value.
    visit(flags.badge.value, row.badge);
    visit(flags.enterPVPTime, row.enterPVPTime);
    visit(flags.isOpenAutoBattle, row.isOpenAutoBattle);
    visit(flags.hasNewEventFlag, row.hasNewEventFlag);
    visit(flags.levelupClickCount, row.levelupClickCount);
    visit(flags.petShowPetId, row.petShowPetId);
    visit(flags.hasNewDailyHealthRecord, row.hasNewDailyHealthRecord);
    visit(flags.weekQuestCompleteMigrateStatus, row.weekQuestCompleteMigrateStatus);
    visit(flags.talentGroupMigrateStatus, row.talentGroupMigrateStatus);
    visit(flags.GearMigrateStatus, row.gearMigrateStatus);
    visit(flags.GearCompareMaxLevelStatus, row.gearCompareMaxLevelStatus);
    visit(flags.ftueTrackEnable, row.ftueTrackEnable);
    visit(flags.ftueTrackFinish, row.ftueTrackFinish);
    visit(flags.HeroStarMigrateStatus, row.heroStarMigrateStatus);
    visit(flags.Hero16MigrateStatus, row.hero16MigrateStatus);
    visit(flags.GearBookMigrateStatus, row.GearBookMigrateStatus);
    visit(flags.SkipStepChestAnim, row.SkipStepChestAnim);
    visit(flags.PetEvolveBadgeStatus, row.PetEvolveBadgeStatus);
}

void ReadRow(const DBFlagModel& row, FlagModel& flags) {
    // Here the row is the source and the flag the target; ToDBModel passes the opposite
    // assignment.
    VisitColumns(flags, row, [](auto& flag, const auto& column) { flag = column; });
    flags.newHeroList = ReadJsonTexts(row.newHeroList);
    flags.starupEnableEquipmentList = ReadJsonTexts(row.starupEnableEquipmentList);
    flags.collectedMaprewardsList = ReadJsonIds(row.collectedMaprewardsList);
    flags.newSkinClassList = ReadJsonIds(row.newSkinClassList);
    // A text that names no known speed falls back to Origin.
    flags.speedValue = EnumExtension::ToEnum(row.speedValue, FlagModel::SpeedFlag::Origin);
    flags.guildLastSignInTime = DateTime::ParseOrMin(row.lastGuildSignInTime);
    flags.guildLastLotteryTime = DateTime::ParseOrMin(row.lastGuildLotteryTime);
}

}  // namespace

FlagModel::FlagModel(const DBFlagModel& row) { ReadRow(row, *this); }

DBFlagModel FlagModel::ToDBModel() const {
    DBFlagModel row;
    // The same ID each time, so a player's flags stay one row and don't pile up.
    row.ID = FLAG_MASK;
    // The model is const here, so the visitor can write to the columns only.
    VisitColumns(*this, row, [](const auto& flag, auto& column) { column = flag; });
    row.newHeroList = WriteJsonTexts(newHeroList);
    row.starupEnableEquipmentList = WriteJsonTexts(starupEnableEquipmentList);
    row.collectedMaprewardsList = WriteJsonIds(collectedMaprewardsList);
    row.newSkinClassList = WriteJsonIds(newSkinClassList);
    // Stored by name, so renaming a speed would make saved rows fall back to Origin in ReadRow.
    row.speedValue = EnumExtension::ToNameString(speedValue);
    row.lastGuildSignInTime = AppClock::FormatDateTimeToString(guildLastSignInTime);
    row.lastGuildLotteryTime = AppClock::FormatDateTimeToString(guildLastLotteryTime);
    return row;
}

PBFlagModel FlagModel::ConvertToProtoBuffer() const {
    // Columns mapped to an empty name above are left out of the record. The four lists among them
    // are filled in below from the model, as real lists instead of JSON texts.
    PBFlagModel record = FLAG_RECORD.ToRecord(ToDBModel());
    record.mutable_new_hero_list()->Assign(newHeroList.begin(), newHeroList.end());
    record.mutable_starup_enable_equipment_list()->Assign(starupEnableEquipmentList.begin(),
                                                          starupEnableEquipmentList.end());
    record.mutable_collected_map_rewards_list()->Assign(collectedMaprewardsList.begin(),
                                                        collectedMaprewardsList.end());
    record.mutable_new_skin_class_list()->Assign(newSkinClassList.begin(), newSkinClassList.end());
    // These three have no column in the row, so the copy above can't bring them along.
    record.set_is_hero_upgrade_refresh(isHeroUpgradeRefresh);
    record.set_show_new_shop(showNew_Shop);
    record.set_show_new_mail(showNew_Mail);
    return record;
}

void FlagModel::ParseFromProtoBuffer(const PBFlagModel& obj) {
    // Starts from the present flags, so that whatever the record lacks, such as hasEnterTeamPage,
    // comes through ReadRow unchanged.
    DBFlagModel row = ToDBModel();
    // Kept aside because ReadRow below overwrites both times.
    const DateTime lastSignIn = guildLastSignInTime, lastLottery = guildLastLotteryTime;
    FLAG_RECORD.Read(obj, row);
    ReadRow(row, *this);
    // An empty time in the record means that it says nothing about it, so the player's own time is
    // put back. Otherwise a sign-in already made would be forgotten.
    if (obj.last_guild_sign_in_time().empty()) guildLastSignInTime = lastSignIn;
    if (obj.last_guild_lottery_time().empty()) guildLastLotteryTime = lastLottery;
    // Has to follow ReadRow, which has just restored the old lists from the row's JSON. The
    // record's lists replace them entirely, so an empty list in the record empties the one here.
    newHeroList.assign(obj.new_hero_list().begin(), obj.new_hero_list().end());
    starupEnableEquipmentList.assign(obj.starup_enable_equipment_list().begin(),
                                     obj.starup_enable_equipment_list().end());
    collectedMaprewardsList.assign(obj.collected_map_rewards_list().begin(),
                                   obj.collected_map_rewards_list().end());
    newSkinClassList.assign(obj.new_skin_class_list().begin(), obj.new_skin_class_list().end());
    // Taken straight from the record, as ConvertToProtoBuffer wrote them, because the row doesn't
    // hold them.
    isHeroUpgradeRefresh = obj.is_hero_upgrade_refresh();
    showNew_Shop = obj.show_new_shop();
    showNew_Mail = obj.show_new_mail();
}

}  // namespace game
