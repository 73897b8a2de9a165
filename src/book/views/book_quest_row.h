#pragma once
#include "quests/views/quest_item_cell_view.h"

namespace game {

struct BookQuestModel;

// A quest of the book as the rows of all quest lists show it. The list says what claiming it does.
QuestItemCellViewModel GetBookQuestItemCellViewModel(const BookQuestModel& quest);

}  // namespace game
