#include "book/views/book_quest_row.h"

#include "book/book_quests.h"
#include "proto/book_config.pb.h"

namespace game {
namespace {

std::string GetIcon(const Torvane::Game::PBBookQuestConfig& quest) {
    const bool isOfPets =
        quest.questtypeid() == BookQuestType::PET || quest.questtypeid() == BookQuestType::PET_OVERVIEW;
    switch (quest.questconditiontype()) {
        case BookQuestCondition::STAR_LEVEL:
        case BookQuestCondition::HERO_STAR_COUNT:
        case BookQuestCondition::PET_STAR_COUNT:
            return "icon_tab_star";
        case BookQuestCondition::HERO_POWER:
        case BookQuestCondition::PET_SCORE:
            return "quest_training";
        case BookQuestCondition::BASIC_ACTIVE_SKILL_LEVEL:
            return "quest_skills";
        case BookQuestCondition::GEAR_STAR_COUNT:
            return "quest_gear";
        case BookQuestCondition::HERO_CLASS_COUNT:
        case BookQuestCondition::GEAR_SET_COUNT:
            return quest.questparametera() < 1 ? "quest_heroes"
                                               : fmt::format("quest_heroes_{}", quest.questparametera());
        case BookQuestCondition::PET_BAND_COUNT:
            return "icon_tab_friends";
        default:
            return isOfPets ? "quest_pets" : "quest_heroes";
    }
}

}  // namespace

QuestItemCellViewModel GetBookQuestItemCellViewModel(const BookQuestModel& quest) {
    using State = QuestItemCellViewModel::QuestState;
    QuestItemCellViewModel row{.questID = quest.ID(),
                               .icon = GetIcon(*quest.Config),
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
