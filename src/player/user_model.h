#pragma once
#include <cstdint>
#include <memory>
#include <optional>
#include <string>
#include <vector>

#include "app/date_time.h"
#include "app/ordered_map.h"
#include "player/currency_property_model.h"
#include "player/formation.h"
#include "storage/rows/user_rows.h"

namespace Torvane::Game {
class PBServerPurchaseSkinChestModel;
}

namespace game {

struct AppleWatchBoxModel;
struct CurrencyCollectionExtendModel;
struct DailyHealthModel;
struct DarkRushModel;
struct DifficultyModel;
struct ExploreTaskModel;
struct FlagModel;
struct FruitMachineBagModel;
struct FruitMachineItemModel;
struct FruitMachineModel;
struct GearModel;
struct GearStatsModel;
struct GuildModel;
struct HeroModel;
struct InviteCodeModel;
struct LanguageModel;
struct MiningModel;
struct NewbeeRewardModel;
struct PassModel;
struct PersonalHealthyDataModel;
struct PetFormationModel;
struct PetFragmentModel;
struct PetModel;
struct QuestModel;
struct RuneModel;
struct SettingModel;
struct SNSUserModel;
struct StageGroupModel;
struct StageModel;
struct StepActivity;
struct StoreItemModel;
struct SyncModel;
struct TechGroupModel;
struct TechModel;
struct TimerRecordModel;
struct TournamentModel;
struct TutorialModel;
struct UserSocialProfileModel;
enum class GuildMemberVocation : int32_t;
enum class SNSPlatform : int32_t;

// Everything that a player owns and has done. It only holds the data: rules live in the rooms, as groups of
// UserContext. One can also be made beside the signed-in player's, from a backup or another phone's save.
//
// Numbers and texts that stand on their own are members of the stored row itself
// (storage/rows/user_rows.h): userName, userLevel, staminaLimit and so on. Only those columns that hold a
// list or a date as text have a member here in their place. Each feature's models are declared in its room.
struct UserModel : DBUserModel {
    template <class Model>
    using Owned = std::shared_ptr<Model>;
    template <class Model>
    using List = std::vector<Owned<Model>>;
    template <class Model>
    using ById = OrderedMap<int32_t, Owned<Model>>;
    using SkinChest = Torvane::Game::PBServerPurchaseSkinChestModel;

    UserModel(const std::string& id, const std::string& shortId);
    UserModel(const UserModel&) = delete;
    ~UserModel();

    // --- the player himself
    std::string userCountry;
    std::string serverID;
    std::string PortfolioRewardCode;
    DateTime BackupTimeServerUTC;
    CurrencyPropertyModel currencyProperty;
    // Held apart, so that a new flag concerns only those who use flags.
    const std::unique_ptr<FlagModel> ownFlags;
    FlagModel& flagModel;
    Owned<TutorialModel> tutorialModel;
    Owned<SettingModel> Setting;
    Owned<LanguageModel> CurrentLanguage;
    std::vector<int32_t> PlayerOwnedAvatas;  // in the order in which he got them
    List<UserSocialProfileModel> SocialProfiles;
    List<SNSUserModel> BindedSNSUsers;
    std::vector<SNSPlatform> BindedSNSPlantforms;
    ById<TimerRecordModel> timerRecords;  // by timer type
    List<NewbeeRewardModel> newbeeRewards;
    Owned<InviteCodeModel> inviteCodeModel;
    OrderedMap<int32_t, bool> analyticsFlags;  // what is told to the analytics only once

    // --- steps and health
    List<StepActivity> allStepActivities;  // the whole history, oldest first; never in the cloud
    List<StepActivity> stepActivities;     // the last days
    List<SyncModel> syncs;
    Owned<PersonalHealthyDataModel> personal;
    List<AppleWatchBoxModel> appleWatchBoxies;
    List<DailyHealthModel> dailyHealthQuestList;
    List<TechModel> techs;
    ById<TechGroupModel> currentTechGroup;  // by tier

    // --- heroes and what they wear
    List<HeroModel> OwnedHeros;
    List<GearModel> OwnedGears;
    List<GearStatsModel> GearStatsList;  // the latest piece of each kind that is counted
    // What the tables of this version don't know. It is kept for one that does, and nobody sees it.
    List<HeroModel> UnknownHeros;
    List<GearModel> UnknownGears;
    List<PetModel> UnknownPets;
    List<RuneModel> UnknownRunes;
    std::vector<int32_t> OwnedSkins;
    OrderedMap<int32_t, OrderedMap<int32_t, CustomDouble>> SkinAttr;  // their sums, by part and attribute
    List<RuneModel> equipingRuneModels;
    List<RuneModel> otherRuneModels;  // in the bag
    List<MiningModel> miningModels;
    ById<PetModel> PetModels;
    ById<PetFragmentModel> FragmentModels;

    // --- teams, as ids of heroes; none before a new player gets his first ones
    std::optional<Formation<std::string>> heroFormation;
    std::optional<Formation<std::string>> heroFormation2;
    std::optional<Formation<std::string>> tournamentHeroFormation;
    std::optional<Formation<Owned<PetFormationModel>>> petFormation_PVE;
    std::optional<Formation<Owned<PetFormationModel>>> petFormation_PVP;
    std::optional<Formation<Owned<PetFormationModel>>> petFormation_DarkRush;

    // --- the world
    List<StageModel> passedStages;
    List<StageGroupModel> stageGroups;
    ById<DifficultyModel> difficultyModels;
    List<CurrencyCollectionExtendModel> collectionExtendModels;
    ById<DarkRushModel> darkRushModels;  // by stage
    Owned<TournamentModel> tournamentModel;
    List<ExploreTaskModel> ExploreTaskModels;
    DateTime exploreStoreLastRefreshTime;

    // --- quests and collections
    OrderedMap<int32_t, ById<QuestModel>> QuestDictionary;  // by condition and quest
    Owned<PassModel> passModel;
    std::vector<int32_t> OwnedGearBooks;
    std::vector<int32_t> CompleteBookQuests;
    std::vector<int32_t> ClaimedBookCollections;

    // --- stores
    List<StoreItemModel> StoreHeroItems;
    List<StoreItemModel> StoreEquipmentItems;
    List<StoreItemModel> StoreGearItems;
    List<StoreItemModel> StoreGloryItems;
    List<StoreItemModel> StoreGuildItems;
    List<StoreItemModel> StoreExploreItems;
    List<StoreItemModel> StoreGachaItems;
    List<SkinChest> StoreSkinItems;
    DateTime GachaStoreLastRefreshTime;
    List<FruitMachineModel> FruitMachineModels;
    OrderedMap<int32_t, List<FruitMachineItemModel>> MachineItems;  // by machine
    List<FruitMachineBagModel> MachineBagModels;

    // --- his guild, as the server last told; none outside of one
    Owned<GuildModel> guildModel;
    GuildMemberVocation guildVovation{};
    int32_t guildContributionPoint = 0;
    DateTime guildCheckInRefreshTime;

    // At least 1: an older save may hold less.
    int32_t UserLevel() const { return userLevel > 0 ? userLevel : 1; }
    void SetLevel(int32_t newLevel) { userLevel = newLevel; }
    // What he has earned since his last level.
    CustomDouble GetUserExp() const;

    // The stored row, with the lists and dates written into it.
    DBUserModel ToDBModel() const;
    // Takes over a stored row.
    void Fill(const DBUserModel& row);
};

// Lists of ids as they stand in one text: each followed by "|". What is no number is skipped.
std::string WriteBarList(const std::vector<int32_t>& ids);
std::vector<int32_t> ReadBarList(const std::string& text);

}  // namespace game
