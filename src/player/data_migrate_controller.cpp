/*
 * Rewrites a loaded player model in place so that data saved earlier fits the present rules.
 * MigrateData runs the steps in a fixed order and stamps the model with the app's version at the
 * end. Some steps run once, guarded by a flag that is set in the moment it is tested; some compare
 * the saved version with the app's; a few recognise old data by its values alone. Later steps
 * build on earlier ones: talent levels decide what hero 16 may keep, and new gear ids decide the
 * pages of the book.
 */
#include "player/data_migrate_controller.h"

#include <algorithm>

#include "app/app_model.h"
#include "app/app_models.h"
#include "app/app_state.h"
#include "app/version.h"
#include "book/book_controller.h"
#include "gear/gear_model.h"
#include "heroes/hero_model.h"
#include "heroes/hero_stars.h"
#include "levelmap/stage_models.h"
#include "mail/invite_code_model.h"
#include "player/currency_type.h"
#include "player/flag_model.h"
#include "player/user_model.h"
#include "proto/gear_config.pb.h"
#include "proto/heroes_config.pb.h"
#include "proto/player_config.pb.h"
#include "proto/quests_config.pb.h"
#include "proto/talents_config.pb.h"
#include "quests/quest_model.h"
#include "steps/step_models.h"
#include "storage/config_access.h"
#include "store/shops.h"
#include "talents/talent_models.h"
#include "tutorial/tutorial_model.h"

namespace game {
namespace {

using namespace Torvane::Game;

// Given only to players whose model holds no limit yet; a limit that is set stays as it is.
constexpr int32_t OLD_STAMINA_LIMIT = 60;

// Before the limit could grow, everybody had the same one.
void MigrateStaminaLimit(UserModel& model) {
    // A limit of 0 means that none was ever recorded. Who has earned no stamina yet is left at 0,
    // too: with 5 earned the limit becomes 60, with 0 it doesn't.
    const CurrencyQuantity* stamina = model.currencyProperty.Find(CurrencyType::STAMINA);
    if (model.staminaLimit == 0 && stamina && stamina->Earned >= 1) model.staminaLimit = OLD_STAMINA_LIMIT;
}

// Experience was a number of its own before it became a currency.
void MigrateExperience(UserModel& model) {
    // The old number may not overwrite experience that the currency counts already. Anything below
    // 1 has nothing to move, and that covers the -1 set below.
    if (model.activeExp < 1 || model.GetUserExp() > 0) return;
    model.currencyProperty[CurrencyType::EXP].Earned = model.activeExp;
    // Marks the old number as moved, so that the next run returns at its first test.
    model.activeExp = -1;
}

// Turns what is left of one currency into another. Earned and spent go over separately, so the
// totals stay right: 30 earned and 10 spent, added to 5 and 2, give 35 and 12. It needs no flag,
// since the old entry ends at zero.
void MigrateCurrencyPowerGem(UserModel& model) {
    const CurrencyQuantity* held = model.currencyProperty.Find(CurrencyType::PowerGem);
    if (!held || !(held->Possessed() > 0)) return;
    CurrencyQuantity& retired = model.currencyProperty[CurrencyType::PowerGem];
    CurrencyQuantity& gems = model.currencyProperty[CurrencyType::BlessingGem];
    gems.Earned += retired.Earned;
    gems.Spent += retired.Spent;
    retired.Earned = retired.Spent = 0;
}

// Versions are compared as numbers, not as texts, which would put "10" before "9".
int64_t GetAppVersion() {
    const AppModel* appModel = AppModels::appModel();
    return Util::ReadVersionPowerNum(appModel ? appModel->row.dataAppVersion : "");
}
// A number below zero stands for a model without a usable version.
bool HasVersion(const UserModel& model) { return Util::ReadVersionPowerNum(model.dataVersion) >= 0; }
// Strictly older: once the model bears the app's own version, the steps that ask this do nothing.
bool IsOlderThanApp(const UserModel& model) {
    return Util::ReadVersionPowerNum(model.dataVersion) < GetAppVersion();
}

bool IsPassed(const UserModel& model, int32_t stageId) {
    return std::ranges::any_of(model.passedStages,
                               [&](const auto& stage) { return stage->stageId == stageId; });
}

// Gear lies in two places, in the bag and on the heroes, and a step that looked at one alone would
// miss the rest. Slots count from 1 up to and including MAX_GEARBAR_SLOT; empty ones are skipped.
// The pointers own nothing, so use the list while the model still holds its gear.
std::vector<GearModel*> GetAllGears(const UserModel& model) {
    std::vector<GearModel*> gears;
    for (const auto& gear : model.OwnedGears) gears.push_back(gear.get());
    for (const auto& hero : model.OwnedHeros)
        for (int32_t place = 1; place <= GearBar::MAX_GEARBAR_SLOT; ++place)
            if (const GearBar::Piece gear = hero->Gears[place]) gears.push_back(gear.get());
    return gears;
}

// Each hero brings a face that the player can wear.
void MigratePlayerAvata(UserModel& model) {
    // A missing version alone doesn't end this step: heroes show that the player has played
    // before. Without a version and without heroes there is nothing to derive a face from.
    if ((!HasVersion(model) && model.OwnedHeros.empty()) || !IsOlderThanApp(model)) return;
    std::vector<int32_t>& faces = model.PlayerOwnedAvatas;
    for (const auto& hero : model.OwnedHeros)
        if (const auto* config = hero->config())
            if (std::ranges::find(faces, config->playeravatarid()) == faces.end())
                faces.push_back(config->playeravatarid());
    // Sorting makes the lowest id the first. Heroes with the faces 7, 3 and 7 give the list 3, 7,
    // and face 3 becomes the picture, but only if the player has none.
    std::ranges::sort(faces);
    const auto* first = faces.empty() ? nullptr : GetConfig<PBPlayerAvatarConfig>(faces.front());
    if (first && model.userProfileImage.empty()) model.userProfileImage = first->playeravatarresourcename();
}

// Weekly quests came later than some players. Those that are there already keep their progress.
void MigrateWeekQuest(UserModel& model) {
    // The exchange sets the flag and returns its former value, so this step is used up even if the
    // next line returns.
    if (std::exchange(model.flagModel.weekQuestCompleteMigrateStatus, true)) return;
    if (!HasVersion(model) || !IsOlderThanApp(model)) return;
    for (const auto& row : GetAllConfigs<PBQuestConfig>()) {
        if (row.questtypeid() != QuestKind::WEEKLY_QUEST || model.UserLevel() < row.minplayerlevel())
            continue;
        // Quests lie under their condition type first and under their own id within it.
        auto& quests = model.QuestDictionary[row.questconditiontype()];
        if (!quests.Find(row.questid())) quests[row.questid()] = std::make_shared<QuestModel>(row.questid());
    }
}

// --- talents once came without groups: those that belong to none count as learned to the end

bool IsInAGroup(const UserModel& model, int32_t talentId) {
    // A tier may have no group; the empty vector then lets the inner loop run zero times.
    for (const auto& [tier, group] : model.currentTechGroup)
        for (const auto& talent : group ? group->GetTeches(model) : std::vector<std::shared_ptr<TechModel>>())
            if (talent->id == talentId) return true;
    return false;
}

void MigrateTalentGroup(UserModel& model) {
    constexpr int32_t ORDINARY = 1;
    constexpr double HEALTH_OF_A_STEP = 0.03;
    // The talents and step days below are brought up to date whatever the saved version is; only
    // the tours at the end depend on it.
    if (std::exchange(model.flagModel.talentGroupMigrateStatus, true)) return;
    for (const auto& talent : model.techs) {
        const auto* config = talent->config();
        if (config && config->ordinaryorsenior() == ORDINARY && !IsInAGroup(model, talent->id))
            talent->level = config->technologymaxlevel();
    }
    // A value of 1 or less counts as not recorded and is worked out from the steps: 5000 steps
    // give 150.
    for (const auto& day : model.stepActivities)
        if (day->healthValue <= 1) day->healthValue = day->totalSteps * HEALTH_OF_A_STEP;
    if (!HasVersion(model) || !IsOlderThanApp(model) || !model.tutorialModel) return;
    TutorialModel& tutorial = *model.tutorialModel;
    tutorial.TutorialFinished = tutorial.TutorialPart2Finished = tutorial.TutorialMiningFinished =
        tutorial.TutorialShopFinished = tutorial.TutorialTalentFinished =
            tutorial.TutorialTournamentFinished = true;
}

// --- tours that have changed since

void MigrateTutorialModel_312(UserModel& model) {
    constexpr int32_t REMOVED_CHAPTER = 201, LAST_CHAPTER = 109, STAGE_OF_SWEEPS = 10109;
    // The order of the two tests matters: without a tutorial model the flag isn't touched, and the
    // step can still run later.
    if (!model.tutorialModel || std::exchange(model.tutorialModel->MiragateVersion312, true)) return;
    TutorialModel& tutorial = *model.tutorialModel;
    // Who had finished the first part but stands in the removed chapter would be stuck in a
    // chapter that is gone. He goes back to the start of chapter 109.
    if (tutorial.TutorialFinished && !tutorial.TutorialPart2Finished &&
        tutorial.TutorialChapter == REMOVED_CHAPTER) {
        tutorial.TutorialFinished = false;
        tutorial.TutorialChapter = LAST_CHAPTER;
        tutorial.TutorialStep = 0;
    }
    // The same stage opens IsFunctionOpen_SwapBattle in FeatureGates.
    if (IsPassed(model, STAGE_OF_SWEEPS)) tutorial.TutorialLootFinished = true;
}

void MigrateTutorialModel_413(UserModel& model) {
    constexpr int32_t STAGE_OF_THE_END = 10106;
    if (!model.tutorialModel || std::exchange(model.tutorialModel->MigrateVersion413, true)) return;
    TutorialModel& tutorial = *model.tutorialModel;
    // Either sign is enough to close all the tours below. A player whom the step for 312 has just
    // sent back counts as unfinished here, so for him only the stage decides.
    if (!tutorial.TutorialFinished && !IsPassed(model, STAGE_OF_THE_END)) return;
    tutorial.TutorialFinished = tutorial.TutorialPart2Finished = tutorial.TutorialMiningFinished =
        tutorial.TutorialShopFinished = tutorial.TutorialTalentFinished =
            tutorial.TutorialTournamentFinished = tutorial.TutorialLootFinished =
                tutorial.TutorialNewBirdFinished = tutorial.TutorialChangeTeamFinished = true;
}

// --- gear and heroes that were replaced

void MigrateGearId(UserModel& model) {
    if (std::exchange(model.flagModel.GearMigrateStatus, true)) return;
    bool hasReplaced = false;
    // Gear without an entry in the replacement table keeps its id.
    for (GearModel* gear : GetAllGears(model))
        if (const auto* successor = GetConfig<PBGearReplaceConfig>(gear->Id)) {
            gear->ReplaceId(successor->newgearid());
            hasReplaced = true;
        }
    for (const auto* offers : {&model.StoreGearItems, &model.StoreGloryItems, &model.StoreGuildItems})
        for (const auto& offer : *offers) {
            const auto* successor = GetConfig<PBGearReplaceConfig>(offer->itemID);
            // An itemID names gear only if the offer sells gear. Other goods may bear the same
            // number and must not be changed.
            if (!successor || FindOfferKind(offer->Type()).goods != Goods::Gear) continue;
            offer->ReplaceGearId(successor->newgearid());
            hasReplaced = true;
        }
    // Written even when nothing was replaced, so it tells the result of this run. If the step was
    // done before, the function has returned and the state stays untouched.
    AppState::LoginNeedRelaunch = hasReplaced;
}

// Null if the player doesn't own the hero. The model keeps the ownership.
HeroModel* FindHero(const UserModel& model, int32_t configId) {
    const auto hero = std::ranges::find_if(model.OwnedHeros,
                                           [&](const auto& owned) { return owned->configId == configId; });
    return hero == model.OwnedHeros.end() ? nullptr : hero->get();
}

// This hero once began with more stars.
void MigrateHeroStar(UserModel& model) {
    constexpr int32_t HERO = 20, FIRST_RIGHT = 7;
    if (std::exchange(model.flagModel.HeroStarMigrateStatus, true)) return;
    HeroModel* hero = FindHero(model, HERO);
    if (!hero || !hero->config() || hero->stars() >= FIRST_RIGHT) return;
    // Adds the stars gained so far to a start of three, up to seven. With 5 stars and an origin of
    // 2 he has gained 3, which makes 6.
    const int32_t stars = std::min(hero->stars() - hero->originStarLevel() + 3, FIRST_RIGHT);
    // Test_SetStar counts from the origin, not from zero: for 6 stars and an origin of 2 it gets
    // 4.
    hero->Test_SetStar(stars - hero->originStarLevel());
}

// A talent that the player doesn't have counts as level 0, so callers need no test of their own.
int32_t GetTechLevel(const UserModel& model, int32_t id) {
    const auto talent = std::ranges::find_if(model.techs, [&](const auto& known) { return known->id == id; });
    return talent == model.techs.end() ? 0 : (*talent)->level;
}

// How far this hero could grow by then.
int32_t GetLevelCap(const UserModel& model) {
    // Example: with 50402 and 50202 learned and both 50602 and 50802 at level 2, the cap is 290 +
    // 2 + 4 + 4 = 300.
    int32_t cap = GetTechLevel(model, 50402) >= 1 ? 290 : 260;
    if (GetTechLevel(model, 50202) >= 1) cap += 2;
    for (const int32_t talent : {50602, 50802})
        if (const int32_t level = GetTechLevel(model, talent); level == 1 || level == 2) cap += 2 * level;
    return cap;
}

// He had grown beyond what heroes can reach, in a class that he can't have.
void MigrateHero16(UserModel& model) {
    constexpr int32_t HERO = 16, OLD_CLASS = 181, NEW_CLASS = 182, STARS_OF_CLASS = 6;
    if (std::exchange(model.flagModel.Hero16MigrateStatus, true)) return;
    HeroModel* hero = FindHero(model, HERO);
    if (!hero || !hero->IsKnown()) return;
    // Reads talent levels that MigrateTalentGroup may just have raised, so that step has to run
    // before this one.
    const int32_t mostStars = GetTechLevel(model, 50402) >= 1 ? 7 : 6;
    if (hero->stars() > mostStars) hero->Test_SetStar(mostStars - hero->originStarLevel());
    if (hero->stars() >= STARS_OF_CLASS && hero->classId == OLD_CLASS)
        HeroStars::TransferHeroClass(model, *hero, NEW_CLASS);
    if (hero->level > GetLevelCap(model)) hero->Test_SetLevel(GetLevelCap(model));
    // These two come last, when stars, class and level are settled.
    hero->GenMissingPassiveSkills();
    hero->UpdateHoerModelCache();
}

// The book came later than the gear.
void MigrateGearBook(UserModel& model) {
    if (std::exchange(model.flagModel.GearBookMigrateStatus, true)) return;
    std::vector<int32_t>& book = model.OwnedGearBooks;
    // Runs after MigrateGearId, so the pages belong to the new ids. Gear without a page gives no
    // number above zero, and a page enters the book once, however many pieces share it.
    for (const GearModel* gear : GetAllGears(model))
        if (const int32_t page = BookController::GetGearBookId(gear->Id);
            page > 0 && std::ranges::find(book, page) == book.end())
            book.push_back(page);
}

// Invitations came later than many players.
void MigrateInviteCode(UserModel& model) {
    // The model must have its invite code part by now. The flag of this step lives there and not
    // in flagModel.
    InviteCodeModel& invite = *model.inviteCodeModel;
    if (std::exchange(invite.migrateOldDataComplete, true)) return;
    // Each line moves its flag one way only; otherwise the saved value stands.
    if (InviteCodeModel::InviteCodeFunctionOpen(model.UserLevel())) invite.showNewInviteCodeFlag = true;
    if (!InviteCodeModel::BindCodeFunctionOpen(model.UserLevel())) invite.showNewBindCodeFlag = false;
}

}  // namespace

// Keep the order when adding a step, and put new ones before the version is stamped.
void DataMigrateController::MigrateData(UserModel& model) {
    MigrateStaminaLimit(model);
    MigrateExperience(model);
    MigratePlayerAvata(model);
    MigrateWeekQuest(model);
    MigrateTalentGroup(model);
    MigrateTutorialModel_312(model);
    MigrateTutorialModel_413(model);
    MigrateCurrencyPowerGem(model);
    MigrateGearId(model);
    MigrateHeroStar(model);
    MigrateHero16(model);
    MigrateGearBook(model);
    MigrateInviteCode(model);
    // Has to be last: stamped any earlier, the model would no longer count as older, and the steps
    // that compare versions would be skipped. Without an app model the old version stays.
    if (const AppModel* appModel = AppModels::appModel()) model.dataVersion = appModel->row.dataAppVersion;
}

}  // namespace game
