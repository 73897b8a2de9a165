#include "explore/explore_controller.h"

namespace game {

void ExploreController::Init() {}
void ExploreController::CheckActionPointTimer() {}
void ExploreController::CheckExploreTaskTimer() {}
double ExploreController::GetActionPointRecoverTime() const { return 0; }
void ExploreController::HandleActionPointBusinessLogic(int32_t finishedTimes) { (void)finishedTimes; }
void ExploreController::HandleExploreRefreshBusinessLogic() {}

}  // namespace game
