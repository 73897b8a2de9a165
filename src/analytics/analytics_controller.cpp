#include "analytics/analytics_controller.h"

namespace game {

void AnalyticsController::Init() {}

}  // namespace game
