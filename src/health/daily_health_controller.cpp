#include "health/daily_health_controller.h"

namespace game {

void DailyHealthController::Init() {}
void DailyHealthController::InitTimerLogic() {}

}  // namespace game
