#include "app/message_center.h"
#include "console/shell_parser.h"
#include "explore/explore_task_model.h"
#include "player/stored_rows.h"
#include "player/user_context.h"
#include "player/user_model.h"

namespace game {

// Whoever is away on a journey is back at once.
static const ConsoleCommand s_return("journeys", {}, [](const ConsoleArguments&) {
    if (!AppState::CurrentUserContext()) return;
    UserModel& user = AppState::CurrentUserContext()->model();
    for (const auto& task : user.ExploreTaskModels) {
        if (!task->IsExploring()) continue;
        task->completeTime -= task->GetSecondsLeft();
        SaveRow(user, *task);
    }
    MessageCenter::SendMessage(TypableMessage(MessageType::Explore_Task_Update));
});

}  // namespace game
