#pragma once
#include "storage/rows/adventure_rows.h"
#include "storage/rows/gear_rows.h"
#include "storage/rows/health_rows.h"
#include "storage/rows/hero_rows.h"
#include "storage/rows/mail_rows.h"
#include "storage/rows/pet_rows.h"
#include "storage/rows/phone_rows.h"
#include "storage/rows/player_rows.h"
#include "storage/rows/quest_rows.h"
#include "storage/rows/rune_rows.h"
#include "storage/rows/settings_rows.h"
#include "storage/rows/stage_rows.h"
#include "storage/rows/step_rows.h"
#include "storage/rows/store_rows.h"
#include "storage/rows/user_rows.h"

namespace game {

template <class... Rows>
struct RowTypes {
    static constexpr RowType ALL[] = {ROW_TYPE<Rows>...};
    // Calls `visit.template operator()<Row>()` for each of them.
    template <class Visitor>
    static void ForEach(Visitor&& visit) {
        (visit.template operator()<Rows>(), ...);
    }
};

// Every table of a player's database. A new one takes its place at the end; it is created in old files as
// well.
using UserTables =
    RowTypes<DBUserModel, DBCurrencyQuantity, DBConvertFieldModel, DBTechModel, DBTechGroupModel,
             DBTimerRecordModel, DBHeroFormation, DBStepActivity, DBSyncModel, DBStageModel, DBHeroModel,
             DBCurrencyGeneratorModel, DBStoreItemModel, DBStoreSkinModel, DBQuestModel, DBAnalyticsModel,
             DBFlagModel, DBMailModel, DBDifficultyModel, DBSettingModel, DBTutorialModel,
             DBTournamentHeroFormation, DBTournamentModel, DBGearModel, DBGearStatsModel, DBNewbeeRewardModel,
             DBKVPair, DBUserSocialProfileModel, DBUserLanguageModel, DBPersonalHealthyDataModel,
             DBPlayerAvataModel, DBDarkRushModel, DBDarkRushHeroFormationModel,
             DBCurrencyCollectionExtendModel, DBInviteCodeModel, DBPetModel, DBPetFragmentModel,
             DBPetFormationModel, DBAppleWatchBoxModel, DBDailyHealthModel, DBRuneModel, DBMiningModel,
             DBFruitMachineModel, DBFruitMachineBagModel, DBFruitMachineItemModel, DBGearBookModel,
             DBBookQuestModel, DBExploreTaskModel, DBPassModel, DBStepReading, DBExtraSteps, DBPaidCall>;
inline constexpr auto& USER_TABLES = UserTables::ALL;

}  // namespace game
