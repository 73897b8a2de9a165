#include "tournament/tournament_controller.h"

namespace game {

void TournamentController::Init() {}

}  // namespace game
