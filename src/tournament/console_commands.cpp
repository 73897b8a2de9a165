#include "console/shell_parser.h"
#include "player/stored_feature.h"
#include "player/user_context.h"
#include "player/user_model.h"
#include "tournament/tournament_model.h"

namespace game {

// How many fights, and looks for another opponent, the player has had today.
static const ConsoleCommand s_tournament(
    "tournament", {.wholeNumbers = {"fights", "looks"}}, [](const ConsoleArguments& arguments) {
        if (!AppState::CurrentUserContext()) return;
        UserModel& user = AppState::CurrentUserContext()->model();
        user.tournamentModel->SetAttackTimes(arguments.wholeNumbers.at("fights"));
        user.tournamentModel->SetRefreshTimes(arguments.wholeNumbers.at("looks"));
        STORED_TOURNAMENT.save(user);
    });

}  // namespace game
