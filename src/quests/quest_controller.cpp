#include "quests/quest_controller.h"

namespace game {

void QuestController::Init() {}
int32_t QuestController::GetRewardExp(const Message& submitted, const UserModel& model) {
    (void)submitted, (void)model;
    return 0;
}
void QuestController::SaveChangeQuestContents() {}

}  // namespace game
