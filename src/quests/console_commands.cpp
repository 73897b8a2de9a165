#include "console/shell_parser.h"
#include "proto/quests_config.pb.h"
#include "quests/quest_controller.h"
#include "storage/config_access.h"

namespace game {

static const ConsoleCommand s_task("task", {.wholeNumbers = {"id"}}, [](const ConsoleArguments& arguments) {
    const int32_t id = arguments.wholeNumbers.at("id");
    const auto* row = GetConfig<Torvane::Game::PBQuestConfig>(id);
    if (row && AppState::CurrentUserContext())
        player<QuestController>().FinishQuest(row->questconditiontype(), id);
});

}  // namespace game
