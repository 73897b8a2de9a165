/*
 * Raises a hero's active and passive skills by one level, exchanges passive ones and empties
 * places. A raise or an exchange first goes to the server with the ids of hero and skill, and
 * nothing changes until a successful answer arrives. The answer handlers then look the hero up
 * again, check his present state against the config rows, and only after that replace, save and
 * pay inside one SaveScope. Both kinds of raise end in FinishUpdate, or in Refuse if a need isn't
 * met.
 */
#include "heroes/hero_skills.h"

#include "analytics/analytics_manager.h"
#include "app/identifies.h"
#include "app/message_center.h"
#include "app/texts.h"
#include "heroes/hero_controller.h"
#include "heroes/hero_model.h"
#include "heroes/passive_skills.h"
#include "net/api_manager.h"
#include "player/dialogs.h"
#include "player/game_actions.h"
#include "player/wallet.h"
#include "proto/battle_config.pb.h"
#include "proto/heroes_config.pb.h"
#include "proto/messages.pb.h"
#include "storage/column.h"
#include "storage/config_access.h"
#include "storage/save_scope.h"

namespace game {
namespace {

using Torvane::Game::PBActiveSkillConfig;
using Torvane::Game::PBPassiveSkillConfig;

constexpr const char* NO_SUCH_PLACE = "Out of skill slots limit!";
constexpr const char* NEEDS_ARE_MISSING = "Not enough currency or hero level less than needs!";

// Serves any message with both set_heroid and set_skillid, so the raises, the report of a draw and
// the replacement differ in the type alone.
template <class Request>
Request MakeRequest(const HeroModel& hero, int32_t skillId) {
    Request request;
    request.set_heroid(hero.id);
    request.set_skillid(skillId);
    return request;
}

void TellNeededLevel(int32_t level) {
    Dialogs::Current().ShowTips(GetText("rpg.common.error.needlevel", level));
}

}  // namespace

// The place must be open to him, and his class must have a skill to put there: a first
// secondactiveskillid of 0 or less gives false, and so does a hero without a class row.
bool HeroSkills::IsSecondPlaceEmpty(const HeroModel& hero) {
    constexpr int32_t SECOND_PLACE = 1;
    return hero.IsInitialSkillSlotUnlock(SECOND_PLACE) &&
           !HeroSkillValid(hero.GetInitialSkill(SECOND_PLACE)) && hero.classConfig() &&
           HeroSkillValid(Column(hero.classConfig()->secondactiveskillid()).Get(0));
}

bool HeroSkills::CanRaiseFirst(const HeroModel& hero) const {
    // Level and stars are read from the next row but the price from the present one, just as in
    // HandleUpdateActiveSkill. A missing row or the end of the chain leaves next null and gives
    // false.
    const auto* skill = GetConfig<PBActiveSkillConfig>(hero.GetInitialSkill(0));
    const auto* next = skill && !ReachMaxInitialSkillLevel(*skill)
                           ? GetConfig<PBActiveSkillConfig>(skill->rearactiveskillid())
                           : nullptr;
    return next && hero.level >= next->upgradeskillneedherolevel() &&
           hero.stars() >= next->upgradeskillneedherostarlevel() &&
           player<Wallet>().AffordSpendCurrency(skill->upgradeskillcurrencyid(),
                                                skill->upgradeskillcurrencynum());
}

// The last row of a chain names itself as its successor: if row 12 leads to 13 there is a level
// left, if 13 leads to 13 there is none.
bool HeroSkills::ReachMaxInitialSkillLevel(const PBActiveSkillConfig& skill) {
    return skill.activeskillid() == skill.rearactiveskillid();
}

bool HeroSkills::ReachMaxPassiveSkillLevel(const PBPassiveSkillConfig& skill) {
    return skill.passiveskillid() == skill.rearpassiveskillid();
}

void HeroSkills::UpdateSkill(const std::string& heroId, int32_t slotIndex, bool isPassive) {
    const HeroModel* hero = player<HeroController>().GetHeroModelByUUID(heroId);
    if (!hero) return;
    // Active places are counted for this hero, passive ones by the common maximum. With a count of
    // 2, the indexes 0 and 1 pass and 2 is refused.
    const int32_t places =
        isPassive ? PassiveSkillRules::GetMaxPassiveSkillCount() : hero->InitialSkillSlotCount();
    if (slotIndex < 0 || slotIndex >= places) return Refuse(NO_SUCH_PLACE);

    // Remembers which skill was asked for, so that the handler can tell whether the place still
    // holds it when the answer comes.
    const int32_t skillId = isPassive ? hero->GetPassiveSkill(slotIndex) : hero->GetInitialSkill(slotIndex);
    // By the time of the answer this object or the hero may be gone, so the lambda keeps the
    // hero's id and looks him up anew instead of holding the pointer.
    const auto onAnswer = [self = engine::Ref(this), heroId, slotIndex, isPassive,
                           skillId](const Response& response) {
        if (!self || !response.isSuccess) return;
        HeroModel* current = self->player<HeroController>().GetHeroModelByUUID(heroId);
        if (!current) return;
        isPassive ? self->HandleUpdatePassiveSkill(*current, slotIndex, skillId)
                  : self->HandleUpdateActiveSkill(*current, slotIndex, skillId);
    };
    using namespace marchlit::protobuf;
    // Sent without a look at level, stars or currency. The handlers check those after the answer.
    if (isPassive)
        player<GameActions>().Send(APIManager::Request_HeroLevelPassiveSkill,
                                   MakeRequest<HeroLevelPassiveSkillRequest>(*hero, skillId), onAnswer);
    else
        player<GameActions>().Send(APIManager::Request_HeroLevelActiveSkill,
                                   MakeRequest<HeroLevelActiveSkillRequest>(*hero, skillId), onAnswer);
}

// Two answers may come for one level: the second one finds another skill in the place.
void HeroSkills::HandleUpdateActiveSkill(HeroModel& hero, int32_t slotIndex, int32_t skillId) {
    const auto* skill = skillId > 0 ? GetConfig<PBActiveSkillConfig>(skillId) : nullptr;
    const auto* next = skill ? GetConfig<PBActiveSkillConfig>(skill->rearactiveskillid()) : nullptr;
    if (!next || hero.GetInitialSkill(slotIndex) != skillId) return;

    // Say skill 11 leads to 12, row 12 needs hero level 20 and row 11 costs 500. A hero at level
    // 19 who owns 400 is told of both the level and the currency, and then one refusal is sent.
    const bool hasLevel = hero.level >= next->upgradeskillneedherolevel();
    const bool hasStars = hero.stars() >= next->upgradeskillneedherostarlevel();
    const CurrencyPriceModel price({{skill->upgradeskillcurrencyid(), skill->upgradeskillcurrencynum()}});
    const bool canPay = player<Wallet>().AffordSpendCurrency(price);
    if (!hasLevel) TellNeededLevel(next->upgradeskillneedherolevel());
    if (!hasStars)
        Dialogs::Current().ShowTips(
            GetText("rpg.common.error.needstars2", next->upgradeskillneedherostarlevel()));
    if (!canPay) player<Wallet>().TellWhatIsMissing(price);
    if (!hasLevel || !hasStars || !canPay) return Refuse(NEEDS_ARE_MISSING);
    // At the top of the chain next is the same row as skill and not null, so it gets this far.
    // Without this line he would pay and keep the same skill.
    if (ReachMaxInitialSkillLevel(*skill)) return;

    // Opened before the first change and kept until FinishUpdate has returned, so the new skill
    // and its payment fall into the same scope.
    const SaveScope scope(player().UserId());
    hero.ReplaceInitialSkill(slotIndex, next->activeskillid());
    FinishUpdate(hero, false, next->activeskillid(), next->skilllevel(), skill->upgradeskillcurrencyid(),
                 skill->upgradeskillcurrencynum());
}

// Unlike active skills, these know their own needs and not those of the next level.
void HeroSkills::HandleUpdatePassiveSkill(HeroModel& hero, int32_t slotIndex, int32_t skillId) {
    const auto* skill = skillId > 0 ? GetConfig<PBPassiveSkillConfig>(skillId) : nullptr;
    const auto* next = skill ? GetConfig<PBPassiveSkillConfig>(skill->rearpassiveskillid()) : nullptr;
    if (!next || hero.GetPassiveSkill(slotIndex) != skillId) return;

    const bool hasLevel = hero.level >= skill->upgradeskillneedherolevel();
    const CurrencyPriceModel price({{skill->upgradeskillcurrencyid(), skill->upgradeskillcurrencynum()}});
    // Only one thing is told here: a hero who lacks both level and currency hears of the level.
    if (!hasLevel || !player<Wallet>().AffordSpendCurrency(price)) {
        hasLevel ? player<Wallet>().TellWhatIsMissing(price)
                 : TellNeededLevel(skill->upgradeskillneedherolevel());
        return Refuse(NEEDS_ARE_MISSING);
    }
    if (ReachMaxPassiveSkillLevel(*skill)) return;

    const SaveScope scope(player().UserId());
    hero.ReplacePassiveSkill(slotIndex, next->passiveskillid(), true);
    FinishUpdate(hero, true, next->passiveskillid(), next->skilllevel(), skill->upgradeskillcurrencyid(),
                 skill->upgradeskillcurrencynum());
}

// Expects the new skill to be in its place already, for the hero is saved as he stands. The id and
// level are those of the new row, currency and price those of the row he leaves.
void HeroSkills::FinishUpdate(const HeroModel& hero, bool isPassive, int32_t skillId, int32_t skillLevel,
                              int32_t currency, int32_t price) {
    player<HeroController>().SaveHeroModel(hero);
    player<Wallet>().SpendCurrency(currency, price, true);
    AnalyticsManager::LogEvent("skill_levelled",
                               {{"id", std::to_string(skillId)}, {"level", std::to_string(skillLevel)}});
    MessageCenter::SendMessage(TypableMessage(MessageType::Model_Hero_Skillup_Success, &player())
                                   .Add(Identifies::HERO_SKILL_PASSIVE_FLAG, isPassive));
}

// Callers return right after this, before anything has been changed or paid.
void HeroSkills::Refuse(const char* reason) const {
    MessageCenter::SendMessage(TypableMessage(MessageType::Model_Hero_Skillup_Failed, &player())
                                   .Add("FailedMessage", std::string(reason)));
}

void HeroSkills::ReportDraw(const std::string& heroId, int32_t skillId) {
    const HeroModel* hero = player<HeroController>().GetHeroModelByUUID(heroId);
    if (!hero) return;
    using Request = marchlit::protobuf::HeroSwapPassiveSkillRequest;
    player<GameActions>().Send(APIManager::Request_HeroSwapPassiveSkill, MakeRequest<Request>(*hero, skillId),
                               [](const Response&) {});
}

void HeroSkills::AskForReplacement(const std::string& heroId, int32_t slotIndex, int32_t passiveSkillId,
                                   std::function<void()> onReplaced) {
    const HeroModel* hero = player<HeroController>().GetHeroModelByUUID(heroId);
    if (!hero) return;
    using Request = marchlit::protobuf::HeroReplacePassiveSkillRequest;
    // The place isn't checked before the request; ReplaceSkill does that after the server's yes.
    // onReplaced must hold a callable, since calling an empty std::function throws.
    player<GameActions>().Send(APIManager::Request_HeroReplacePassiveSkill,
                               MakeRequest<Request>(*hero, passiveSkillId),
                               [self = engine::Ref(this), heroId, slotIndex, passiveSkillId,
                                onReplaced = std::move(onReplaced)](const Response& response) {
                                   if (!self || !response.isSuccess) return;
                                   self->ReplaceSkill(heroId, slotIndex, passiveSkillId);
                                   onReplaced();
                               });
}

// Two answers may come for one swap: the second one finds that he knows the skill, and gives nothing back.
void HeroSkills::ReplaceSkill(const std::string& heroId, int32_t slotIndex, int32_t passiveSkillId) {
    HeroModel* hero = player<HeroController>().GetHeroModelByUUID(heroId);
    if (!hero || slotIndex < 0 || slotIndex >= hero->PassiveSkillsCount() ||
        !Util::CheckPassiveSkillCouldBeUse(passiveSkillId, *hero))
        return;
    const SaveScope scope(player().UserId());
    // Read before the replacement: afterwards the place holds the new skill, and the refund would
    // come from the wrong row.
    const auto* old = GetConfig<PBPassiveSkillConfig>(hero->GetPassiveSkill(slotIndex));
    hero->ReplacePassiveSkill(slotIndex, passiveSkillId, true);
    player<HeroController>().SaveHeroModel(*hero);
    // A skill without a row gives nothing back, but the exchange still stands.
    if (old)
        player<Wallet>().EarnCurrency(old->recycleskillcurrencyid(), old->recycleskillcurrencynum(), true);
    AnalyticsManager::LogEvent("skill_swapped", {{"id", std::to_string(passiveSkillId)}});
    MessageCenter::SendMessage(TypableMessage(MessageType::Model_Hero_Skillreplace_Success, &player()));
}

void HeroSkills::ResetHeroInitialSkill(const std::string& heroId, int32_t location) {
    HeroModel* hero = player<HeroController>().GetHeroModelByUUID(heroId);
    if (!hero) return;
    // The caller must pass a place that exists, as it isn't checked here. PayForOtherClass relies
    // on the save below to store the hero's new class too.
    hero->ReplaceInitialSkill(location, InitialSkillBar::EMPTY);
    player<HeroController>().SaveHeroModel(*hero);
}

}  // namespace game
