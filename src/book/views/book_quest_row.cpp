#include "book/views/book_quest_row.h"

#include "book/book_quests.h"

namespace game {

QuestItemCellViewModel GetBookQuestItemCellViewModel(const BookQuestModel& quest) {
    using State = QuestItemCellViewModel::QuestState;
    QuestItemCellViewModel row{.questID = quest.ID(),
                               .desc = BookQuests::GetBookQuestDesc(*quest.Config),
                               .currencys = BookQuests::GetRewards(*quest.Config),
                               .currentCount = player<BookQuests>().GetBookQuestCurrentValue(*quest.Config),
                               .maxCount = BookQuests::GetBookQuestTargetValue(*quest.Config)};
    if (quest.Claimed)
        row.state = State::Finish;
    else if (row.currentCount >= row.maxCount)
        row.state = State::Complete;
    return row;
}

}  // namespace game
