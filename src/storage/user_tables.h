#pragma once
#include "storage/rows/activity_rows.h"
#include "storage/rows/hero_rows.h"
#include "storage/rows/player_rows.h"
#include "storage/rows/state_rows.h"

namespace game {

// Every table of a player's database. A new one takes its place at the end; it is created in old files as
// well.
inline constexpr RowType USER_TABLES[] = {
    ROW_TYPE<DBUserModel>,
    ROW_TYPE<DBCurrencyQuantity>,
    ROW_TYPE<DBConvertFieldModel>,
    ROW_TYPE<DBTechModel>,
    ROW_TYPE<DBTechGroupModel>,
    ROW_TYPE<DBTimerRecordModel>,
    ROW_TYPE<DBHeroFormation>,
    ROW_TYPE<DBStepActivity>,
    ROW_TYPE<DBSyncModel>,
    ROW_TYPE<DBStageModel>,
    ROW_TYPE<DBHeroModel>,
    ROW_TYPE<DBCurrencyGeneratorModel>,
    ROW_TYPE<DBStoreItemModel>,
    ROW_TYPE<DBStoreSkinModel>,
    ROW_TYPE<DBQuestModel>,
    ROW_TYPE<DBAnalyticsModel>,
    ROW_TYPE<DBFlagModel>,
    ROW_TYPE<DBMailModel>,
    ROW_TYPE<DBDifficultyModel>,
    ROW_TYPE<DBSettingModel>,
    ROW_TYPE<DBTutorialModel>,
    ROW_TYPE<DBTournamentHeroFormation>,
    ROW_TYPE<DBTournamentModel>,
    ROW_TYPE<DBGearModel>,
    ROW_TYPE<DBGearStatsModel>,
    ROW_TYPE<DBNewbeeRewardModel>,
    ROW_TYPE<DBKVPair>,
    ROW_TYPE<DBUserSocialProfileModel>,
    ROW_TYPE<DBUserLanguageModel>,
    ROW_TYPE<DBPersonalHealthyDataModel>,
    ROW_TYPE<DBPlayerAvataModel>,
    ROW_TYPE<DBDarkRushModel>,
    ROW_TYPE<DBDarkRushHeroFormationModel>,
    ROW_TYPE<DBCurrencyCollectionExtendModel>,
    ROW_TYPE<DBInviteCodeModel>,
    ROW_TYPE<DBPetModel>,
    ROW_TYPE<DBPetFragmentModel>,
    ROW_TYPE<DBPetFormationModel>,
    ROW_TYPE<DBAppleWatchBoxModel>,
    ROW_TYPE<DBDailyHealthModel>,
    ROW_TYPE<DBRuneModel>,
    ROW_TYPE<DBMiningModel>,
    ROW_TYPE<DBFruitMachineModel>,
    ROW_TYPE<DBFruitMachineBagModel>,
    ROW_TYPE<DBFruitMachineItemModel>,
    ROW_TYPE<DBGearBookModel>,
    ROW_TYPE<DBBookQuestModel>,
    ROW_TYPE<DBExploreTaskModel>,
    ROW_TYPE<DBPassModel>,
};

}  // namespace game
