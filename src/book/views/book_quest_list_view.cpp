#include "book/views/book_quest_list_view.h"

#include <algorithm>

#include "app/identifies.h"
#include "app/message_center.h"
#include "book/views/book_quest_row.h"
#include "engine/scene/component_type.h"

namespace game {
namespace {

void Tell(MessageType update, const char* key, int32_t id, bool isClaimable) {
    MessageCenter::SendMessage(
        TypableMessage(update).Add(key, id).Add(Identifies::Book_QUEST_FORCE_STATE, isClaimable));
}

}  // namespace

void BookQuestListView::ShowQuestsOf(int32_t id) {
    m_id = id;
    if (IsActive()) ForceReloadData();
}

void BookQuestListView::ForceReloadData() {
    if (m_id == 0) return;
    SetupViewModels();
    Run(m_rows.Show(GetNode(), int(m_viewModels.size())));
}

void BookQuestListView::SetupViewModels() {
    std::vector<BookQuestModel> quests = player<BookQuests>().GetBookQuestModelList(GetFirstQuests(m_id));
    std::ranges::sort(quests, {},
                      [](const BookQuestModel& quest) { return std::pair(quest.Claimed, quest.ID()); });
    m_viewModels.clear();
    for (const BookQuestModel& quest : quests) {
        QuestItemCellViewModel& row = m_viewModels.emplace_back(GetBookQuestItemCellViewModel(quest));
        row.finishEffect = true;
        row.completeAction = [this](int32_t questId) { OnQuestComplete(questId); };
    }
    TellClaimable(m_id, std::ranges::count(m_viewModels, QuestItemCellViewModel::QuestState::Complete,
                                           &QuestItemCellViewModel::state) > 0);
}

void BookQuestListView::OnQuestComplete(int32_t questId) {
    // The page may be gone when the server answers.
    player<BookQuests>().ClaimQuest(questId, [list = engine::Ref<BookQuestListView>(this), questId] {
        if (!list) return;
        QuestItemCellView::LetRewardsFly(list->GetNode(), questId);
        list->ForceReloadData();
    });
}

BookQuests::Ids BookQuestContentView::GetFirstQuests(int32_t collectionType) const {
    return BookQuests::GetBookPreQuestByType(BookQuestType::GetQuest(collectionType));
}
void BookQuestContentView::TellClaimable(int32_t collectionType, bool isClaimable) const {
    Tell(MessageType::Book_Collection_Quest_Update, Identifies::BOOK_COLLECTION_TYPE, collectionType,
         isClaimable);
}

BookQuests::Ids HeroBookQuestContentView::GetFirstQuests(int32_t heroId) const {
    return BookQuests::GetHeroQuests(heroId);
}
void HeroBookQuestContentView::TellClaimable(int32_t heroId, bool isClaimable) const {
    Tell(MessageType::Book_Hero_Quest_Update, Identifies::BOOK_HERO_ID, heroId, isClaimable);
}

BookQuests::Ids PetBookQuestContentView::GetFirstQuests(int32_t petId) const {
    return BookQuests::GetPetQuests(petId);
}
void PetBookQuestContentView::TellClaimable(int32_t petId, bool isClaimable) const {
    Tell(MessageType::Book_Pet_Quest_Update, Identifies::BOOK_PET_ID, petId, isClaimable);
}

static const engine::RegisterComponent s_bookQuestContentView =
    engine::ComponentFields<BookQuestContentView>("BookQuestContentView");
static const engine::RegisterComponent s_heroBookQuestContentView =
    engine::ComponentFields<HeroBookQuestContentView>("HeroBookQuestContentView");
static const engine::RegisterComponent s_petBookQuestContentView =
    engine::ComponentFields<PetBookQuestContentView>("PetBookQuestContentView");

}  // namespace game
