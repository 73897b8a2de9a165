#include "settings/push_controller.h"

namespace game {

void PushController::Init() {}

}  // namespace game
