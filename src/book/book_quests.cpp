#include "book/book_quests.h"

#include <algorithm>
#include <map>

#include "app/identifies.h"
#include "app/message_center.h"
#include "app/texts.h"
#include "book/book_controller.h"
#include "heroes/hero_controller.h"
#include "heroes/hero_model.h"
#include "heroes/hero_texts.h"
#include "net/api_manager.h"
#include "pets/pet_controller.h"
#include "pets/pet_model.h"
#include "pets/pet_texts.h"
#include "player/dialogs.h"
#include "player/game_actions.h"
#include "player/user_model.h"
#include "player/user_storage.h"
#include "player/wallet.h"
#include "proto/battle_config.pb.h"
#include "proto/book_config.pb.h"
#include "proto/gear_config.pb.h"
#include "proto/heroes_config.pb.h"
#include "proto/messages.pb.h"
#include "proto/pets_config.pb.h"
#include "storage/column.h"
#include "storage/config_access.h"
#include "storage/db_controller.h"
#include "storage/rows/quest_rows.h"

namespace game {
namespace {

using namespace Torvane::Game;
using Condition = BookQuestCondition;

constexpr int32_t LAST_HERO = 1000;  // pets have higher ids

bool IsPet(int32_t id) { return id > LAST_HERO; }

template <class Entries>
BookQuests::Ids ReadIds(const Entries& column) {
    BookQuests::Ids ids;
    for (const IntEntry& entry : Column(column)) ids.push_back(entry.value());
    return ids;
}

template <class Entries>
CurrencyPriceModel::Amounts ReadAmounts(const Entries& currencies, const Entries& numbers) {
    CurrencyPriceModel::Amounts amounts;
    const Column byPlace(numbers);
    for (const IntEntry& entry : Column(currencies)) amounts[entry.value()] += byPlace.Get(entry.key());
    return amounts;
}

// Whose badge changes when this quest is claimed.
Message TellOf(const PBBookQuestConfig& quest) {
    const int32_t type = quest.questtypeid();
    if (type == BookQuestType::HERO)
        return TypableMessage(MessageType::Book_Hero_Quest_Update)
            .Add(Identifies::BOOK_HERO_ID, quest.questparametera());
    if (type == BookQuestType::PET)
        return TypableMessage(MessageType::Book_Pet_Quest_Update)
            .Add(Identifies::BOOK_PET_ID, quest.questparametera());
    return TypableMessage(MessageType::Book_Collection_Quest_Update)
        .Add(Identifies::BOOK_COLLECTION_TYPE, type / 10);
}

}  // namespace

int32_t BookQuestType::GetQuest(int32_t collectionType) {
    return BookCollectionType::IsOne(collectionType) ? collectionType * 10 + 1 : 0;
}

int32_t BookQuestModel::ID() const { return Config->bookquestid(); }

// ---------------------------------------------------------------------------------------------------- chains

BookQuests::Ids BookQuests::GetHeroQuests(int32_t heroId) {
    const auto* page = GetConfig<PBHeroBookConfig>(heroId);
    return page ? ReadIds(page->bookquestid()) : Ids();
}

BookQuests::Ids BookQuests::GetPetQuests(int32_t petId) {
    const auto* page = GetConfig<PBPetBookConfig>(petId);
    return page ? ReadIds(page->bookquestid()) : Ids();
}

BookQuests::Ids BookQuests::GetBookPreQuestByType(int32_t questType) {
    Ids ids;
    for (const Row& quest : GetAllConfigs<PBBookQuestConfig>())
        if (quest.questtypeid() == questType && quest.prequestid() == 0) ids.push_back(quest.bookquestid());
    return ids;
}

std::vector<BookQuestModel> BookQuests::GetBookQuestModelList(const Ids& firstQuests) const {
    std::vector<BookQuestModel> quests;
    for (const int32_t first : firstQuests) {
        const auto known = quests.size();
        for (const Row* quest = GetConfig<PBBookQuestConfig>(first); quest;
             quest = GetConfig<PBBookQuestConfig>(quest->nextquestid())) {
            const bool isLoop =
                std::any_of(quests.begin() + ptrdiff_t(known), quests.end(),
                            [&](const BookQuestModel& model) { return model.Config == quest; });
            if (isLoop) break;
            const bool isClaimed = std::ranges::count(model().CompleteBookQuests, quest->bookquestid()) > 0;
            quests.push_back({quest, isClaimed});
            if (!isClaimed) break;
        }
    }
    return quests;
}

bool BookQuests::CheckBookQuestClaim(const Ids& firstQuests) const {
    return std::ranges::any_of(GetBookQuestModelList(firstQuests),
                               [this](const BookQuestModel& quest) { return IsClaimable(*quest.Config); });
}

bool BookQuests::IsClaimable(const Row& quest) const {
    return !std::ranges::count(model().CompleteBookQuests, quest.bookquestid()) &&
           GetBookQuestCurrentValue(quest) >= GetBookQuestTargetValue(quest);
}

// -------------------------------------------------------------------------------------------------- progress

CustomDouble BookQuests::GetBookQuestCurrentValue(const Row& quest) const {
    const int32_t a = quest.questparametera();
    const HeroController& heroes = player<HeroController>();
    const PetController& pets = player<PetController>();
    switch (quest.questconditiontype()) {
        case Condition::OWNED:
            return int32_t(IsPet(a) ? pets.CheckIsObtainedPet(a) : heroes.IsOwnHero(a));
        case Condition::STAR_LEVEL:
            return GetStars(a);
        case Condition::HERO_POWER: {
            const HeroModel* hero = heroes.GetHeroModelByConfigID(a);
            return hero ? hero->AuthPower() : 0;
        }
        case Condition::BASIC_ACTIVE_SKILL_LEVEL:
            return GetFirstSkillLevel(a);
        case Condition::PET_SCORE: {
            const auto pet = pets.GetPetModelByConfigID(a);
            return pet ? PetController::GetScore(*pet) : CustomDouble();
        }
        case Condition::HERO_CLASS_COUNT:
            return heroes.GetHeroCountByClass(a);
        case Condition::HERO_STAR_COUNT:
            return heroes.GetHeroCountByStar(a);
        case Condition::PET_QUALITY_COUNT:
            return pets.GetPetCountByQuality(a);
        case Condition::PET_STAR_COUNT:
            return pets.GetPetCountByStar(a);
        case Condition::PET_BAND_COUNT:
            return pets.GetPetBandCount();
        case Condition::GEAR_STAR_COUNT:
            return GetGearBookCountByStar(a);
        case Condition::GEAR_SET_COUNT:
            return GetGearSetCountByClass(a);
        default:
            return 0;
    }
}

CustomDouble BookQuests::GetBookQuestTargetValue(const Row& quest) {
    switch (quest.questconditiontype()) {
        case Condition::OWNED:
            return 1;
        case Condition::PET_BAND_COUNT:
            return quest.questparametera();
        default:
            return quest.questparameterb();
    }
}

// Those that he begins with count before he is the player's.
int32_t BookQuests::GetStars(int32_t heroOrPet) const {
    if (IsPet(heroOrPet)) {
        if (const auto pet = player<PetController>().GetPetModelByConfigID(heroOrPet)) return pet->PetStar();
        const auto* row = GetConfig<PBPetConfig>(heroOrPet);
        return row ? row->petstarlevel() : 0;
    }
    if (const HeroModel* hero = player<HeroController>().GetHeroModelByConfigID(heroOrPet))
        return hero->stars();
    const auto* row = GetConfig<PBHeroConfig>(heroOrPet);
    return row ? row->herostarlevel() : 0;
}

int32_t BookQuests::GetFirstSkillLevel(int32_t heroId) const {
    const HeroModel* hero = player<HeroController>().GetHeroModelByConfigID(heroId);
    const auto* skill = hero ? GetConfig<PBActiveSkillConfig>(hero->GetInitialSkill(0)) : nullptr;
    return skill ? skill->skilllevel() : 0;
}

int32_t BookQuests::GetGearBookCountByStar(int32_t stars) const {
    return int32_t(std::ranges::count_if(model().OwnedGearBooks, [stars](int32_t page) {
        const auto* gear = GetConfig<PBGearConfig>(page);
        return gear && gear->gearsetid() == 0 && gear->gearstarlevel() >= stars;
    }));
}

int32_t BookQuests::GetGearSetCountByClass(int32_t classTypeId) const {
    std::map<int32_t, bool> isComplete;
    for (const auto& page : GetAllConfigs<PBGearBookConfig>()) {
        const auto* gear = GetConfig<PBGearConfig>(page.gearbookid());
        if (page.isgearset() == 0 || page.gearsetid() == 0 || !gear) continue;
        const bool isFound = gear->gearclasstypeid() == classTypeId &&
                             std::ranges::count(model().OwnedGearBooks, gear->gearid()) > 0;
        bool& soFar = isComplete.try_emplace(page.gearsetid(), true).first->second;
        soFar = soFar && isFound;
    }
    return int32_t(std::ranges::count_if(isComplete, [](const auto& set) { return set.second; }));
}

// ------------------------------------------------------------------------------------------------- its row

CurrencyPriceModel::Amounts BookQuests::GetRewards(const Row& quest) {
    return ReadAmounts(quest.questrewardcurrencyids(), quest.questrewardcurrencynum());
}

std::string BookQuests::GetBookQuestDesc(const Row& quest) {
    const auto getHeroes = [](int32_t classType) {
        return GetText(fmt::format("book.hero.title.{}", std::max(classType, 0)));
    };
    const int32_t condition = quest.questconditiontype();
    const int32_t a = quest.questparametera(), b = quest.questparameterb();
    const std::string key = fmt::format("book.quest.desc.{}", condition);
    switch (condition) {
        case Condition::OWNED:
            return GetText(key, IsPet(a) ? PetTexts::GetPetName(a) : HeroTexts::GetHeroName(a));
        case Condition::STAR_LEVEL:
        case Condition::HERO_POWER:
        case Condition::BASIC_ACTIVE_SKILL_LEVEL:
        case Condition::PET_SCORE:
        case Condition::PET_QUALITY_COUNT:
            return GetText(key, CustomDouble(b));
        case Condition::HERO_CLASS_COUNT:
        case Condition::GEAR_SET_COUNT:
            return GetText(key, b, getHeroes(a));
        case Condition::HERO_STAR_COUNT:
        case Condition::PET_STAR_COUNT:
            return GetText(key, b, a);
        case Condition::PET_BAND_COUNT:
            return GetText(key, a);
        case Condition::GEAR_STAR_COUNT:
            return a < 1 ? GetText(key, b) : GetText("book.quest.desc.13", b, a);
        default:
            return GetText(key);
    }
}

// -------------------------------------------------------------------------------------------------- claiming

void BookQuests::ClaimQuest(int32_t questId, std::function<void()> claimed) {
    const Row* quest = GetConfig<PBBookQuestConfig>(questId);
    if (!quest || !IsClaimable(*quest)) return;
    const auto answered = [self = engine::Ref<BookQuests>(this), questId, claimed](const Response& response) {
        const Row* asked = GetConfig<PBBookQuestConfig>(questId);
        if (!self || !response.isSuccess || !asked || !self->IsClaimable(*asked)) return;
        self->ClaimBookQuestRewards(*asked);
        if (claimed) claimed();
    };
    if (quest->questtypeid() == BookQuestType::HERO || quest->questtypeid() == BookQuestType::PET)
        player<GameActions>().Send(APIManager::Request_BookClaimReward,
                                   marchlit::protobuf::BookClaimRewardRequest(), answered);
    else
        player<GameActions>().Send(APIManager::Request_BookCompleteBonusQuest,
                                   marchlit::protobuf::BookCompleteBonusQuestRequest(), answered);
}

void BookQuests::ClaimBookQuestRewards(const Row& quest) {
    {
        const SaveScope scope(player().UserId());
        player<Wallet>().EarnCurrency(CurrencyPriceModel(GetRewards(quest)), true);
        model().CompleteBookQuests.push_back(quest.bookquestid());
        (void)DBController::UpdateOrInsert(model().Id,
                                           DBBookQuestModel::ConvertToDBModel(quest.bookquestid()));
    }
    MessageCenter::SendMessage(TellOf(quest));
}

bool BookQuests::IsBookCollectionClaimed(int32_t collectionId) const {
    return std::ranges::count(model().ClaimedBookCollections, collectionId) > 0;
}

bool BookQuests::CanBookCollectionClaim(int32_t collectionId, int32_t collectionType) const {
    return !IsBookCollectionClaimed(collectionId) &&
           player<BookController>().GetCurrentCollectionId(collectionType) >= collectionId;
}

bool BookQuests::CheckBookPrivilegeRewardsClaim(int32_t collectionType) const {
    return std::ranges::any_of(BookController::GetCollectionList(), [&](const PBCollectionConfig* level) {
        return level->collectiontype() == collectionType &&
               CanBookCollectionClaim(level->collectionid(), collectionType);
    });
}

void BookQuests::ClaimCollection(int32_t collectionId, std::function<void()> claimed) {
    const auto canClaim = [collectionId](const BookQuests& quests) {
        const auto* level = GetConfig<PBCollectionConfig>(collectionId);
        return level && quests.CanBookCollectionClaim(collectionId, level->collectiontype());
    };
    if (!canClaim(*this)) return;
    player<GameActions>().Send(
        APIManager::Request_BookClaimBonusReward, marchlit::protobuf::BookClaimBonusRewardRequest(),
        [self = engine::Ref<BookQuests>(this), collectionId, canClaim, claimed](const Response& response) {
            if (!self || !response.isSuccess || !canClaim(*self)) return;
            self->ClaimBookCollectionRewards(*GetConfig<PBCollectionConfig>(collectionId));
            if (claimed) claimed();
        });
}

void BookQuests::ClaimBookCollectionRewards(const PBCollectionConfig& level) {
    {
        const SaveScope scope(player().UserId());
        player<Wallet>().EarnCurrency(
            CurrencyPriceModel(ReadAmounts(level.rewardcurrencyids(), level.rewardcurrencynum())), true);
        model().ClaimedBookCollections.push_back(level.collectionid());
        SaveUserModelOnly(model());
    }
    ShowTips("book.tip.claimCollectionSuccess");
    MessageCenter::SendMessage(TypableMessage(MessageType::Book_Privilege_Rewards_Update)
                                   .Add(Identifies::BOOK_COLLECTION_TYPE, level.collectiontype()));
}

}  // namespace game
