/*
 * Builds the signed-in player's state, starts its features and takes it down again. The
 * constructor sets up a bare model with just the id; Init puts the loaded one in its place,
 * migrates it, fills its gaps and then lets the features begin, all within one FullSaveScope. The
 * features are groups that Get makes on demand, and they share the model through this object.
 * InitializeEnterScene works on that prepared state, so it belongs after Init.
 */
#include "player/user_context.h"

#include "account/data_conflict_controller.h"
#include "analytics/analytics_controller.h"
#include "app/app_clock.h"
#include "app/audio_manager.h"
#include "battle/team/teams.h"
#include "book/book_badges.h"
#include "book/book_controller.h"
#include "darkrush/dark_rush_controller.h"
#include "explore/explore_controller.h"
#include "gear/gear_controller.h"
#include "health/daily_health_controller.h"
#include "heroes/hero_controller.h"
#include "levelmap/stage_models.h"
#include "levelmap/stage_progress.h"
#include "mail/announcements.h"
#include "mail/invite_code_controller.h"
#include "mail/mail_message_controller.h"
#include "pets/pet_formation_model.h"
#include "player/currency_type.h"
#include "player/data_migrate_controller.h"
#include "player/day_change.h"
#include "player/feature_gates.h"
#include "player/paid_calls.h"
#include "player/user_level_controller.h"
#include "player/user_model.h"
#include "player/user_storage.h"
#include "player/wallet.h"
#include "quests/newcomer_rewards.h"
#include "quests/pass_controller.h"
#include "quests/quest_controller.h"
#include "runes/rune_controller.h"
#include "settings/push_controller.h"
#include "steps/step_sources.h"
#include "steps/watch_rewards.h"
#include "storage/db_controller.h"
#include "storage/rows/player_rows.h"
#include "storage/rows/settings_rows.h"
#include "storage/rows/step_rows.h"
#include "storage/save_scope.h"
#include "store/fruit_machine_controller.h"
#include "talents/talents.h"
#include "tournament/tournament_controller.h"
#include "tutorial/tutorial_condition_controller.h"

namespace game {
namespace {

constexpr int32_t FIRST_GEAR = 11000003;
constexpr int32_t STAMINA_INIT_LIMIT = 45;
constexpr int32_t INITIALIZE_ENERGY = 19;
constexpr int32_t INITIALIZE_GEM = 100;
// This hero joins whoever has won this stage.
constexpr int32_t STAGE_HERO = 16;
constexpr int32_t STAGE_OF_HERO = 10502;

}  // namespace

// The bare model keeps model() usable until Init replaces it.
UserContext::UserContext(const std::string& userId)
    : m_userId(userId), m_model(std::make_unique<UserModel>(userId, "")) {}

UserContext::~UserContext() {
    EndLife();  // whoever still listens to a group finds it gone
    // The groups hold a reference to this object, so they end while the model and the id are still
    // there, and before the id's save state is forgotten.
    m_groups.clear();
    FullSaveScope::Forget(m_userId);
}

// Get calls this once for each Group type and keeps the number in a static, so a type has the same
// slot in every UserContext. The numbers follow the order in which types are first asked for,
// which can differ between runs: don't store them.
size_t UserContext::NextSlot() {
    static size_t s_next = 0;
    return s_next++;
}

UserModel& UserGroup::model() const { return m_player.model(); }

// Takes over the model, which must not be null. Its Id replaces the one given to the constructor,
// and the save scope has to be opened after that, under the final id.
engine::Result<void> UserContext::Init(std::unique_ptr<UserModel> aUserModel) {
    m_model = std::move(aUserModel);
    m_userId = m_model->Id;

    FullSaveScope scope(m_userId);
    // Migration comes before the defaults, so that these fill only what the migrated save still
    // lacks. Both come before the Init calls, whose features then find complete data.
    DataMigrateController::MigrateData(model());
    FillDefaultData();
    Get<TutorialConditionController>().Init();  // steps and requests depend on it
    Get<Talents>().HandleTechGroupsConfigChange();
    Get<UserLevelController>().Init();
    Get<QuestController>().Init();
    Get<PushController>().InitPush();
    Get<AnalyticsController>().Init();
    Get<TournamentController>().Init();
    Get<InviteCodeController>().Init();
    Get<MailMessageController>().Init();
    Get<DailyHealthController>().Init();
    Get<RuneController>().Init();
    Get<FruitMachineController>().Init();
    Get<BookController>().Init();
    Get<BookBadges>().Init();
    Get<ExploreController>().Init();
    Get<PassController>().Init();
    Get<DataConflictController>().Init();
    Get<PaidCalls>().Init();
    Get<StageProgress>().CheckThenResetSweepCount();
    Get<DayChange>().Init();
    (void)SaveDB(model());
    // The outcome of the whole save is what Finish returns; the result of SaveDB above is dropped
    // on purpose.
    return scope.Finish();
}

// Only what is missing: a save from an older version may lack any of it.
void UserContext::FillDefaultData() {
    GiveFirstThings();
    UserModel& user = model();
    // A time that can't be parsed and one that equals the default DateTime both count as missing.
    if (!DateTime::TryParse(user.createTime) || DateTime::ParseOrMin(user.createTime) == DateTime())
        user.createTime = AppClock::FormatDateTimeToString(AppClock::UtcNow());
    if (user.userProfileImage.empty()) user.userProfileImage = user.ToDBModel().userProfileImage;
    if (user.currentTechGroup.empty()) Get<Talents>().CreateFirstGroup();
    FillTeams();
    if (user.difficultyModels.empty())
        user.difficultyModels[1] = std::make_shared<DifficultyModel>(
            DBDifficultyModel{.difficulty = 1, .lastSelectedGroupId = 101, .currentStageId = 10101});
    // The same group that lastSelectedGroupId names in the first difficulty above; change them
    // together.
    if (user.stageGroups.empty()) user.stageGroups.push_back(std::make_shared<StageGroupModel>(101));
    if (user.unlockedMaxDifficulty == 0) user.unlockedMaxDifficulty = 1;
    if (user.lastSelectedDifficulty == 0) user.lastSelectedDifficulty = 1;
    // Lifts a save that stands at exactly 3 and has stage 31010 behind it. At 1 or 2 it stays as
    // it is.
    if (user.unlockedMaxDifficulty == 3 && Get<StageProgress>().IsStagePassed(31010))
        user.unlockedMaxDifficulty = 4;
}

void UserContext::GiveFirstThings() {
    Wallet& wallet = Get<Wallet>();
    // This one test decides for all three currencies and the stamina limit: they are given
    // together or not at all.
    if (model().currencyProperty[CurrencyType::STAMINA].Earned < 1) {
        wallet.EarnCurrency(CurrencyType::STAMINA, STAMINA_INIT_LIMIT, true);
        model().staminaLimit = STAMINA_INIT_LIMIT;
        wallet.EarnCurrency(CurrencyType::ENERGY, INITIALIZE_ENERGY, true);
        wallet.EarnCurrency(CurrencyType::GEM, INITIALIZE_GEM, true);
    }
    // Having any hero is enough to skip both the first gear and the first hero.
    if (model().OwnedHeros.empty()) {
        Get<GearController>().ObtainGearModel(FIRST_GEAR);
        Get<HeroController>().ObtainHeroModel(HeroController::FIRST_HERO);
    }
    // Tested at each Init, so a player who won the stage earlier still gets the hero, and the
    // ownership test keeps it from coming twice. It stays after the first hero: hero 16 in
    // OwnedHeros would make the test above skip that one.
    if (Get<StageProgress>().IsStagePassed(STAGE_OF_HERO) && !Get<HeroController>().IsOwnHero(STAGE_HERO))
        Get<HeroController>().ObtainHeroModel(STAGE_HERO);
}

// Each formation is tested by itself, so a save that has some of them keeps those and gets
// defaults for the rest.
void UserContext::FillTeams() {
    UserModel& user = model();
    const Teams& teams = Get<Teams>();
    if (!user.heroFormation) user.heroFormation = teams.GetDefaultHeroFormation();
    if (!user.heroFormation2) user.heroFormation2 = Teams::AllocDefaultHeroFormation();
    if (!user.tournamentHeroFormation)
        user.tournamentHeroFormation = teams.GetDefaultTournamentHeroFormation();
    if (!user.petFormation_PVE) user.petFormation_PVE = GetDefaultPetFormation(PetFormationType::PVE);
    if (!user.petFormation_PVP) user.petFormation_PVP = GetDefaultPetFormation(PetFormationType::PVP);
    if (!user.petFormation_DarkRush)
        user.petFormation_DarkRush = GetDefaultPetFormation(PetFormationType::DARK_RUSH);
}

void UserContext::InitializeEnterScene() {
    Get<Announcements>().InitAnnouncement();
    AudioManager::ExchangeBGM(AudioType::RestInTheForst, false);
    Get<NewcomerRewards>().OnNewbeeRewardTrigger();
    if (Get<FeatureGates>().IsFunctionOpen_DarkRush()) Get<DarkRushController>().Request_EventUpdate();
    Get<WatchRewards>().ClaimQueuedRewards();
    Get<StepSources>().TakeWaitingLink();
}

}  // namespace game
