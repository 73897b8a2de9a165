#include "book/book_badges.h"

#include <algorithm>

#include "app/badge_rule.h"
#include "app/identifies.h"
#include "app/message_center.h"
#include "book/book_controller.h"
#include "book/book_quests.h"
#include "heroes/hero_model.h"
#include "home/buildings.h"
#include "player/feature_gates.h"
#include "player/flag_model.h"
#include "player/user_model.h"

namespace game {
namespace {

// What brings a shelf up to date, and who is told of it. Both by the order of the shelves.
struct ShelfMessages {
    MessageType update;
    const char* key;  // which hero, pet or collection
    BadgeType badges[2];
};
constexpr ShelfMessages MESSAGES[] = {
    {MessageType::Book_Hero_Quest_Update,
     Identifies::BOOK_HERO_ID,
     {BadgeType::Book_Hero_Quest, BadgeType::Book_Hero_Icon}},
    {MessageType::Book_Pet_Quest_Update,
     Identifies::BOOK_PET_ID,
     {BadgeType::Book_Pet_Quest, BadgeType::Book_Pet_Icon}},
    {MessageType::Book_Collection_Quest_Update,
     Identifies::BOOK_COLLECTION_TYPE,
     {BadgeType::Book_Collection_Quest, BadgeType::Book_Collection_Detail}},
    {MessageType::Book_Privilege_Rewards_Update,
     Identifies::BOOK_COLLECTION_TYPE,
     {BadgeType::Book_Privilege_Rewards, BadgeType::Book_Collection_Detail}},
};

const BadgeRule s_heroes(BadgeType::Book_Index_Hero, [] {
    const BookBadges& book = player<BookBadges>();
    return book.CanClaimHeroBookRewards(0) || book.CanClaimOverviewRewards(BookCollectionType::HERO);
});
const BadgeRule s_pets(BadgeType::Book_Index_Pet, [] {
    const BookBadges& book = player<BookBadges>();
    return book.CanClaimPetBookRewards(0) || book.CanClaimOverviewRewards(BookCollectionType::PET);
});
const BadgeRule s_gear(BadgeType::Book_Index_Gear,
                       [] { return player<BookBadges>().CanClaimOverviewRewards(BookCollectionType::GEAR); });

// Badges of one hero, pet or collection: the message says which. Icons stand side by side, so each of them
// listens to its own messages only.
using Test = bool (BookBadges::*)(int32_t id) const;
BadgeRule MakeRule(BadgeType type, const char* key, Test test, bool isOneOfMany = true) {
    return {type, [=](const BadgeRule::Question& question) -> BadgeRule::Answer {
                if (!question.message || !question.message->Has(key)) return {};
                const auto id = question.message->Get<int32_t>(key);
                if (isOneOfMany && id != question.userData) return {};
                return (player<BookBadges>().*test)(id);
            }};
}
const BadgeRule s_ofOne[] = {
    MakeRule(BadgeType::Book_Hero_Quest, Identifies::BOOK_HERO_ID, &BookBadges::CanClaimHeroBookRewards,
             false),
    MakeRule(BadgeType::Book_Pet_Quest, Identifies::BOOK_PET_ID, &BookBadges::CanClaimPetBookRewards, false),
    MakeRule(BadgeType::Book_Hero_Icon, Identifies::BOOK_HERO_ID, &BookBadges::CanClaimHeroBookRewards),
    MakeRule(BadgeType::Book_Pet_Icon, Identifies::BOOK_PET_ID, &BookBadges::CanClaimPetBookRewards),
    MakeRule(BadgeType::Book_Collection_Detail, Identifies::BOOK_COLLECTION_TYPE,
             &BookBadges::CanClaimOverviewRewards),
    MakeRule(BadgeType::Book_Privilege_Rewards, Identifies::BOOK_COLLECTION_TYPE,
             &BookBadges::CanClaimPrivilegeRewards),
    MakeRule(BadgeType::Book_Collection_Quest, Identifies::BOOK_COLLECTION_TYPE,
             &BookBadges::CanClaimCollectionRewards),
};

const BuildingBadge s_building(ViewItemType::HomeButton_Book, [] {
    return player<FeatureGates>().IsFunctionOpen_Pet() && player<BookBadges>().CanClaimBookRewards();
});

}  // namespace

void BookBadges::Init() {
    for (const ShelfMessages& messages : MESSAGES)
        MessageCenter::AddListener(messages.update, MessageEvent::To<&BookBadges::OnUpdate>(this));
    for (int shelf = 0; shelf < SHELVES; ++shelf) Fill(Shelf(shelf));
}

bool BookBadges::CanClaimBookRewards() const {
    return std::ranges::any_of(m_claimable, [](const Ids& ids) { return !ids.empty(); });
}

bool BookBadges::Holds(Shelf shelf, int32_t id) const {
    const Ids& ids = m_claimable[shelf];
    return id < 1 ? !ids.empty() : std::ranges::count(ids, id) > 0;
}

bool BookBadges::CanClaim(Shelf shelf, int32_t id) const {
    const BookQuests& quests = player<BookQuests>();
    switch (shelf) {
        case HEROES:
            return quests.CheckBookQuestClaim(BookQuests::GetHeroQuests(id));
        case PETS:
            return quests.CheckBookQuestClaim(BookQuests::GetPetQuests(id));
        case QUESTS:
            return quests.CheckBookQuestClaim(BookQuests::GetBookPreQuestByType(BookQuestType::GetQuest(id)));
        default:
            return quests.CheckBookPrivilegeRewardsClaim(id);
    }
}

void BookBadges::Fill(Shelf shelf) {
    Ids ids;
    if (shelf == HEROES)
        for (const auto& hero : model().OwnedHeros) ids.push_back(hero->configId);
    else if (shelf == PETS)
        for (const auto& [id, pet] : model().PetModels) ids.push_back(id);
    else
        ids = {BookCollectionType::HERO, BookCollectionType::PET, BookCollectionType::GEAR};
    std::erase_if(ids, [&](int32_t id) { return !CanClaim(shelf, id); });
    m_claimable[shelf] = std::move(ids);
}

void BookBadges::OnUpdate(Message& message) {
    const auto* messages = std::ranges::find(MESSAGES, message.Name, [](const ShelfMessages& each) {
        return MessageTypeExtension::ToNameString(each.update);
    });
    const auto shelf = Shelf(messages - MESSAGES);
    if (message.Has(messages->key)) {
        const auto id = message.Get<int32_t>(messages->key);
        const bool isClaimable = message.Has(Identifies::Book_QUEST_FORCE_STATE)
                                     ? message.Get<bool>(Identifies::Book_QUEST_FORCE_STATE)
                                     : CanClaim(shelf, id);
        std::erase(m_claimable[shelf], id);
        if (isClaimable) m_claimable[shelf].push_back(id);
        for (const BadgeType badge : messages->badges)
            MessageCenter::SendMessage(TypableMessage(MessageType::View_UpdateBadge, this)
                                           .Add(Identifies::BADGE_TYPE, badge)
                                           .Add(messages->key, id));
    } else if (shelf == HEROES || shelf == PETS) {
        Fill(shelf);
    } else {
        return;
    }
    BadgeRule::RefreshHome(BadgeID::HomeButton_Book_New);
}

}  // namespace game
