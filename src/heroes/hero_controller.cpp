#include "heroes/hero_controller.h"

#include <algorithm>
#include <tuple>

#include "app/badge_rule.h"
#include "app/guid.h"
#include "app/identifies.h"
#include "app/message_center.h"
#include "assets/skeleton_cache.h"
#include "book/book_controller.h"
#include "console/shell_parser.h"
#include "engine/base/log.h"
#include "heroes/hero_model.h"
#include "heroes/hero_stars.h"
#include "player/currency_type.h"
#include "player/dialogs.h"
#include "player/flag_model.h"
#include "player/stored_feature.h"
#include "player/stored_rows.h"
#include "player/wallet.h"
#include "proto/book_config.pb.h"
#include "proto/heroes_config.pb.h"
#include "skins/skin_wardrobe.h"
#include "storage/config_access.h"
#include "storage/rows/gear_rows.h"
#include "storage/rows/hero_rows.h"
#include "talents/talent_effects.h"

namespace game {
namespace {

using Torvane::Game::PBHeroLevelConfig;
using Torvane::Game::PBHeroStarLevelCoefficientConfig;

// The best ones first; no two are alike, as each has another row.
bool IsBetter(const std::shared_ptr<HeroModel>& a, const std::shared_ptr<HeroModel>& b) {
    return std::tuple(-a->level, -a->stars(), -a->Power(), a->configId) <
           std::tuple(-b->level, -b->stars(), -b->Power(), b->configId);
}

}  // namespace

HeroModel* HeroController::ObtainHeroModel(int32_t configId) {
    if (HeroModel* owned = GetHeroModelByConfigID(configId)) return owned;
    const auto* config = GetConfig<Torvane::Game::PBHeroConfig>(configId);
    if (!config) {
        engine::LogError("there is no hero " + std::to_string(configId));
        return nullptr;
    }
    const SaveScope scope(player().UserId());
    const auto hero = std::make_shared<HeroModel>(NewGuid(), *config);
    if (!std::ranges::count(model().PlayerOwnedAvatas, config->playeravatarid()))
        model().PlayerOwnedAvatas.push_back(config->playeravatarid());
    STORED_PROFILE.save(model());
    model().OwnedHeros.push_back(hero);
    std::vector<int32_t> outfit;
    for (const auto& [part, skinId] : hero->ClothesMap) outfit.push_back(skinId);
    player<SkinWardrobe>().ObtainSkin(outfit);
    RefreshSortedHeros();
    SaveAllHeroModels();

    MessageCenter::SendMessage(TypableMessage(MessageType::Model_Hero_ObtainNewHero)
                                   .Add(Identifies::HERO_STAR_LEVEL, hero->stars()));
    BadgeRule::Refresh(BadgeType::Home_Button_Hero);
    MessageCenter::SendMessage(TypableMessage(MessageType::Book_Hero_Quest_Update)
                                   .Add(Identifies::BOOK_HERO_ID, configId)
                                   .Add(Identifies::Book_QUEST_FORCE_STATE, true));
    MessageCenter::SendMessage(TypableMessage(MessageType::Book_Collection_Quest_Update)
                                   .Add(Identifies::BOOK_COLLECTION_TYPE, int32_t(BookCollectionType::HERO)));
    return hero.get();
}

void HeroController::ObtainHeroModels(const std::vector<int32_t>& configIds) {
    const SaveScope scope(player().UserId());
    for (const int32_t id : configIds) ObtainHeroModel(id);
}

void HeroController::DiscardHeroModel(const std::string& id) {
    auto& heroes = model().OwnedHeros;
    const auto found = std::ranges::find(heroes, id, [](const auto& hero) { return hero->id; });
    if (found != heroes.end()) heroes.erase(found);
}

HeroModel* HeroController::GetHeroModelByUUID(const std::string& id) const {
    const auto& heroes = model().OwnedHeros;
    const auto found = std::ranges::find_if(heroes, [&](const auto& hero) { return hero->id == id; });
    return found == heroes.end() ? nullptr : found->get();
}

HeroModel* HeroController::GetHeroModelByConfigID(int32_t configId) const {
    const auto& heroes = model().OwnedHeros;
    const auto found =
        std::ranges::find_if(heroes, [&](const auto& hero) { return hero->configId == configId; });
    return found == heroes.end() ? nullptr : found->get();
}

int32_t HeroController::GetHeroCountByClass(int32_t classTypeId) const {
    if (classTypeId < 0) return 0;
    return int32_t(std::ranges::count_if(model().OwnedHeros, [&](const auto& hero) {
        return classTypeId == 0 || hero->classTypeId() == classTypeId;
    }));
}

int32_t HeroController::GetHeroCountByStar(int32_t stars) const {
    return int32_t(
        std::ranges::count_if(model().OwnedHeros, [&](const auto& hero) { return hero->stars() >= stars; }));
}

std::string HeroController::GetFirstHeroId() const {
    return model().OwnedHeros.empty() ? "" : model().OwnedHeros.front()->id;
}

const HeroController::Heroes& HeroController::SortedHeros() {
    if (m_sortedHeros.empty()) RefreshSortedHeros();
    return m_sortedHeros;
}

void HeroController::RefreshSortedHeros() {
    m_sortedHeros = model().OwnedHeros;
    std::ranges::sort(m_sortedHeros, &IsBetter);
}

void HeroController::CacheSkeletonAssetsOfHeroFormation() const {
    if (!model().heroFormation) return;
    for (const std::string& id : *model().heroFormation)
        if (const HeroModel* hero = id.empty() ? nullptr : GetHeroModelByUUID(id))
            SkeletonCache::CacheSkeletonAssetsOfHero(hero->classId);
}

// --- levels

int32_t HeroController::GetHerolevelLimit(int32_t stars) const {
    const auto* row = GetConfig<PBHeroStarLevelCoefficientConfig>(stars);
    return (row ? row->herostarlimitherolevel() : 0) + player<TalentEffects>().GetHeroDeltaLevelByTech() +
           GetHeroDeltaLevelByPrivilege();
}

int32_t HeroController::GetHeroDeltaLevelByPrivilege() const {
    return player<BookController>().GetSumOfPrivileges(PrivilegeType::HERO_LEVEL);
}

bool HeroController::IsHeroCanUpdateLevel(const HeroModel& hero) const {
    return IsHeroCanUpdateLevel(hero.level, hero.stars());
}

bool HeroController::IsReachMaxLevelInCurrentVersion(int32_t level, int32_t stars) const {
    return player<HeroStars>().IsReachMaxStarLevelInCurrentVersion(stars) &&
           !IsHeroCanUpdateLevel(level, stars);
}

bool HeroController::IsReachMaxLevelInCurrentVersion(const HeroModel& hero) const {
    return IsReachMaxLevelInCurrentVersion(hero.level, hero.stars());
}

bool HeroController::IsAfforedUpdateHeroLevel(int32_t startLevel, int32_t endLevel) const {
    CustomDouble energy = 0;
    for (int32_t level = startLevel; level < endLevel; ++level) {
        const auto* row = GetConfig<PBHeroLevelConfig>(level);
        if (!row) return false;
        energy += row->energy();
        if (!player<Wallet>().AffordSpendCurrency(CurrencyType::ENERGY, energy)) return false;
    }
    return true;
}

bool HeroController::CanHeroLevelUp(const HeroModel& hero) const {
    return IsHeroCanUpdateLevel(hero) && IsAfforedUpdateHeroLevel(hero.level);
}

bool HeroController::Levelup(HeroModel& hero, int32_t count) const {
    if (!IsHeroCanUpdateLevel(hero)) return false;
    hero.Levelup(count);
    return true;
}

bool HeroController::UpgradeHeroLevel(HeroModel& hero, bool needSave) {
    const auto refuse = [](const char* key) {
        ShowTips(key);
        return false;
    };
    if (IsReachMaxLevelInCurrentVersion(hero)) return refuse("levelup.tips.hero.max");
    if (!IsHeroCanUpdateLevel(hero)) return refuse("levelup.tips.hero.insufficient");
    const auto* row = GetConfig<PBHeroLevelConfig>(hero.level);
    if (!row) return false;
    if (!player<Wallet>().AffordSpendCurrency(CurrencyType::ENERGY, row->energy()))
        return refuse("rpg.common.error.energy");

    const SaveScope scope(player().UserId());
    // Noted first: whoever hears of the change may save the wallet, and the level goes with it.
    const auto owned = std::ranges::find(model().OwnedHeros, &hero, &std::shared_ptr<HeroModel>::get);
    if (owned != model().OwnedHeros.end() && !std::ranges::count(m_cacheHeroModels, *owned))
        m_cacheHeroModels.push_back(*owned);
    Levelup(hero, 1);
    if (hero.UnlockGearSlot()) ShowNewGearSlots();
    ++model().flagModel.levelupClickCount;
    player<Wallet>().SpendCurrency(CurrencyType::ENERGY, row->energy(), false);
    MessageCenter::SendMessage(TypableMessage(MessageType::Model_Hero_Levelup_Success, this));
    if (needSave) SaveCacheHeroContents();
    return true;
}

void HeroController::ShowNewGearSlots() {
    model().flagModel.badge.Set(BadgeID::HomeButton_Equipment_Bar_NEW);
    BadgeRule::RefreshHome(BadgeID::HomeButton_Equipment_Bar_NEW);
}

// --- saving

void HeroController::SaveHeroModel(const HeroModel& hero) const { SaveRow(model(), hero); }
void HeroController::SaveAllHeroModels() const { SaveRows(model(), model().OwnedHeros); }

void HeroController::SaveCacheHeroContents() {
    if (!m_cacheHeroModels.empty()) player<Wallet>().SaveCurrencyQuantities();
}

void HeroController::WriteCachedHeroes() {
    if (m_cacheHeroModels.empty()) return;
    SaveRows(model(), std::exchange(m_cacheHeroModels, {}));
    STORED_FLAGS.save(model());
}

static const ConsoleCommand s_hero("hero", {.wholeNumbers = {"id"}}, [](const ConsoleArguments& arguments) {
    if (AppState::CurrentUserContext())
        player<HeroController>().ObtainHeroModel(arguments.wholeNumbers.at("id"));
});

// How he would be after months, to look at.
static void GrowHero(const ConsoleArguments& arguments) {
    if (!AppState::CurrentUserContext()) return;
    const auto& numbers = arguments.wholeNumbers;
    HeroController& heroes = player<HeroController>();
    HeroModel* hero = heroes.ObtainHeroModel(numbers.at("id"));
    if (!hero) return;
    hero->TransferClass(numbers.at("class"));
    hero->Test_SetStar(numbers.at("star") - hero->originStarLevel());
    hero->Test_SetLevel(numbers.at("level"));
    hero->GenMissingPassiveSkills();
    hero->UpdateHoerModelCache();
    heroes.SaveHeroModel(*hero);
}
static const ConsoleCommand s_growHero("growhero", {.wholeNumbers = {"id", "level", "star", "class"}},
                                       &GrowHero);

}  // namespace game
