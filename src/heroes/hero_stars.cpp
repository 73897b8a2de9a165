/*
 * Gives heroes their next star and changes their class. A star, with or without a new class, goes
 * to the server through RequestStar, and HandleHeroEvolve applies it after a successful answer,
 * once class, price and player level have been checked. A change paid with gems is carried out at
 * once by PayForOtherClass. Both ways use ChangeClass, which saves the player but not the hero, so
 * the hero has to be saved after it.
 */
#include "heroes/hero_stars.h"

#include <limits>

#include "analytics/analytics_manager.h"
#include "app/identifies.h"
#include "app/message_center.h"
#include "book/book_controller.h"
#include "heroes/hero_controller.h"
#include "heroes/hero_model.h"
#include "heroes/hero_skills.h"
#include "net/api_manager.h"
#include "player/currency_type.h"
#include "player/game_actions.h"
#include "player/stored_feature.h"
#include "player/user_model.h"
#include "player/user_storage.h"
#include "player/wallet.h"
#include "proto/heroes_config.pb.h"
#include "proto/messages.pb.h"
#include "proto/player_config.pb.h"
#include "skins/skin_wardrobe.h"
#include "storage/column.h"
#include "storage/config_access.h"
#include "storage/save_scope.h"
#include "talents/talent_effects.h"

namespace game {
namespace {

using namespace Torvane::Game;
using Stars = PBHeroStarLevelCoefficientConfig;
using Part = HeroClothesPartsOrder;

bool DoesNextStarChangeClass(const HeroModel& hero) {
    // The flag stands in the row of the stars he has, not in that of the star to come.
    const auto* row = GetConfig<Stars>(hero.stars());
    return row && row->changeclass() == 1;
}

// Each of the class's currencies, with its amount for the next star, which may be 0.
std::vector<std::pair<int32_t, CustomDouble>> GetCosts(int32_t stars, int32_t classId) {
    std::vector<std::pair<int32_t, CustomDouble>> costs;
    const auto* starRow = GetConfig<Stars>(stars);
    const auto* heroClass = GetConfig<PBClassConfig>(classId);
    if (!starRow || !heroClass) return costs;
    // Amounts and currencies are matched by key. If the class lists currency 5 under key 0 and 9
    // under key 1, and the star row holds 100 and 0, the result is (5, 100), (9, 0).
    const Column amounts(starRow->heroupstarcurrencynum());
    for (const IntEntry& currency : Column(heroClass->classupstarcurrencyids()))
        costs.emplace_back(currency.value(), amounts.Get(currency.key()));
    return costs;
}

CurrencyPriceModel GetPrice(int32_t stars, int32_t classId) {
    CurrencyPriceModel price;
    // A currency listed twice is summed and zero amounts are left out: (5, 100), (5, 50), (9, 0)
    // becomes 150 of currency 5.
    for (const auto& [currency, amount] : GetCosts(stars, classId))
        if (amount > 0) price.Set(currency, price[currency] + amount);
    return price;
}

// One of the other classes that a hero of this one can take.
bool CanFollow(int32_t classId, int32_t targetId) {
    // Both classes must share a classtypeid; comparing the row pointers rules out his own class.
    const auto *own = GetConfig<PBClassConfig>(classId), *target = GetConfig<PBClassConfig>(targetId);
    return own && target && own != target && own->classtypeid() == target->classtypeid();
}

}  // namespace

int32_t HeroStars::GetHeroStarlevelLimit() { return GetAllConfigs<Stars>().Count(); }

int32_t HeroStars::GetHeroStarDeltaLevelByPrivilege() const {
    return player<BookController>().GetSumOfPrivileges(PrivilegeType::HERO_STAR);
}

int32_t HeroStars::GetStarLevelUpgradeNeed(int32_t stars) const {
    // Talents and privileges choose an earlier row. With 5 stars, 1 from talents and 2 from
    // privileges, row 2 tells the needed level; with 2 stars the same help gives -1, which is
    // raised to row 1. The price isn't eased, for GetPrice reads the row of the true star count.
    const int32_t eased =
        stars - player<TalentEffects>().GetHeroStarDeltaLevelByTech() - GetHeroStarDeltaLevelByPrivilege();
    const auto* row = GetConfig<Stars>(std::max(eased, 1));
    // Without a row the need is so high that no player level meets it.
    return row ? row->heroupstarneedplayerlevel() : std::numeric_limits<int32_t>::max();
}

// Also true if the next star needs a player level beyond the table: with 60 level rows, a need of
// 65 can't be reached.
bool HeroStars::IsReachMaxStarLevelInCurrentVersion(int32_t stars) const {
    return stars >= GetHeroStarlevelLimit() ||
           GetStarLevelUpgradeNeed(stars) > GetAllConfigs<PBPlayerLevelConfig>().Count();
}

bool HeroStars::IsHeroCanUpdateStarLevel(int32_t stars) const {
    return stars < GetHeroStarlevelLimit() && model().UserLevel() >= GetStarLevelUpgradeNeed(stars);
}

// This is the price for his present class. A star that brings a new class is paid in the
// currencies of that class, as HandleHeroEvolve does it.
CurrencyPriceModel HeroStars::GetHeroStarLevelUpdateCurreny(const HeroModel& hero) const {
    return GetPrice(hero.stars(), hero.classId);
}

bool HeroStars::IsAfforedStarLevelUpdate(const HeroModel& hero) const {
    return player<Wallet>().AffordSpendCurrency(GetHeroStarLevelUpdateCurreny(hero));
}

bool HeroStars::CanStarUp(const HeroModel& hero) const {
    return IsHeroCanUpdateStarLevel(hero.stars()) && IsAfforedStarLevelUpdate(hero);
}

void HeroStars::UpdateHeroStars(const std::string& heroId) {
    if (const HeroModel* hero = player<HeroController>().GetHeroModelByUUID(heroId))
        RequestStar(*hero, hero->classId);
}

// The server hears of the new class with the star. Until it agrees, nothing changes here.
void HeroStars::RequestStar(const HeroModel& hero, int32_t classId) {
    marchlit::protobuf::HeroEvolveRequest request;
    request.set_heroid(hero.id);
    request.set_tostarlevel(hero.stars() + 1);
    request.set_classid(classId);
    player<GameActions>().Send(APIManager::Request_HeroEvolve, request,
                               [self = engine::Ref(this), heroId = hero.id, toStars = hero.stars() + 1,
                                classId](const Response& response) {
                                   if (self && response.isSuccess)
                                       self->HandleHeroEvolve(heroId, toStars, classId);
                               });
}

// By now he may have got this star by another answer: the next one may belong to a new class.
void HeroStars::HandleHeroEvolve(const std::string& heroId, int32_t toStars, int32_t classId) {
    HeroModel* hero = player<HeroController>().GetHeroModelByUUID(heroId);
    if (!hero || hero->stars() + 1 != toStars) return;
    const bool isNewClass = classId != hero->classId;
    // Taken before Starup, while stars() still names the row to pay for, and for the class that
    // was asked for.
    const auto costs = GetCosts(hero->stars(), classId);
    // If one of these checks fails, it ends without a message and before any change.
    if ((isNewClass && !DoesNextStarChangeClass(*hero)) ||
        !player<Wallet>().AffordSpendCurrency(GetPrice(hero->stars(), classId)) ||
        IsReachMaxStarLevelInCurrentVersion(hero->stars()) || !IsHeroCanUpdateStarLevel(hero->stars()))
        return;

    const SaveScope scope(player().UserId());
    StarupPageModel news{.handleHerol = heroId, .originPower = hero->Power()};
    // Counted before the star so that the news can tell what it opened: 2 unlocked passive skills
    // before and 3 after set isGenPassiveSkill.
    const int32_t passiveSkills = hero->PassiveSkillsUnlockCount();
    const int32_t activePlaces = hero->InitialSkillUnlockCount();
    if (isNewClass) ChangeClass(*hero, classId);
    hero->Starup(1, false);
    hero->GenMissingPassiveSkills();
    if (hero->UnlockGearSlot()) player<HeroController>().ShowNewGearSlots();
    hero->UpdateHoerModelCache();
    news.isGenPassiveSkill = passiveSkills < hero->PassiveSkillsUnlockCount();
    news.isGenInitialSkill = activePlaces < hero->InitialSkillUnlockCount();
    player<HeroController>().SaveHeroModel(*hero);
    // Pays from the list made earlier, because GetPrice would now read the new star's row. The
    // quantities are then saved once, after the loop.
    for (const auto& [currency, amount] : costs) player<Wallet>().SpendCurrency(currency, amount, false);
    player<Wallet>().SaveCurrencyQuantities();

    AnalyticsManager::LogEvent("hero_starred");
    MessageCenter::SendMessage(
        TypableMessage(MessageType::Model_Hero_Starup_Success, &player()).Add(Identifies::ShopParam, news));
}

void HeroStars::TransferHeroClass(const std::string& heroId, int32_t targetId,
                                  HeroTransferActionType actionType) {
    HeroModel* hero = player<HeroController>().GetHeroModelByUUID(heroId);
    const bool isPossible = hero && CanFollow(hero->classId, targetId);
    // FirstTime is held to a star that changes the class here; for Free, HandleHeroEvolve checks
    // it after the answer.
    const bool comesWithStar =
        actionType == HeroTransferActionType::Free ||
        (actionType == HeroTransferActionType::FirstTime && hero && DoesNextStarChangeClass(*hero));
    // No transfer message follows on this way. Success is told as Model_Hero_Starup_Success once
    // the star is there.
    if (isPossible && comesWithStar) return RequestStar(*hero, targetId);

    // The order of the conditions matters: PayForOtherClass pays and changes the class, so it may
    // run only for a possible class and with CostGem. FirstTime with an ordinary star ends up here
    // and fails.
    const bool isDone =
        isPossible && actionType == HeroTransferActionType::CostGem && PayForOtherClass(*hero, targetId);
    MessageCenter::SendMessage(TypableMessage(
        isDone ? MessageType::Model_Hero_Transfer_Success : MessageType::Model_Hero_Transfer_Failed,
        &player()));
}

// The second skill belonged to the old class.
bool HeroStars::PayForOtherClass(HeroModel& hero, int32_t targetId) {
    // Checked first, so that a false leaves both hero and wallet as they were.
    if (!player<Wallet>().AffordSpendCurrency(CurrencyType::GEM, GEMS_OF_TRANSFER)) return false;
    const SaveScope scope(player().UserId());
    ChangeClass(hero, targetId);
    // This also saves the hero. Called before ChangeClass, it would store him with his old class
    // and clothes.
    player<HeroSkills>().ResetHeroInitialSkill(hero.id, 1);
    player<Wallet>().SpendCurrency(CurrencyType::GEM, GEMS_OF_TRANSFER, true);
    return true;
}

void HeroStars::ChangeClass(HeroModel& hero, int32_t classId) {
    // The UserModel argument picks the static overload, which makes the change in memory, and not
    // the one that may ask the server.
    TransferHeroClass(model(), hero, classId);
    SaveUserModelOnly(model());
    STORED_FLAGS.save(model());
}

void HeroStars::TransferHeroClass(UserModel& user, HeroModel& hero, int32_t classId) {
    const auto* heroClass = GetConfig<PBClassConfig>(classId);
    // Without a row for the class, neither the hero nor the player's skins change.
    if (!heroClass) return;
    hero.TransferClass(classId);
    const std::pair<Part, int32_t> clothes[] = {
        {Part::ARMOR, Column(heroClass->bodyskinpartids()).Get(0)},
        {Part::HELMET, Column(heroClass->hatskinpartids()).Get(0)},
        {Part::OFF_HAND, Column(heroClass->offhandskinpartids()).Get(0)},
        {Part::WEAPON, Column(heroClass->weaponskinpartids()).Get(0)}};
    for (const auto& [part, skinId] : clothes) {
        SkinWardrobe::AddSkins(user, {skinId});
        hero.WearSkin(part, skinId);
    }
}

}  // namespace game
