#include "darkrush/dark_rush_controller.h"

namespace game {

void DarkRushController::UpdateEvent() {}

}  // namespace game
