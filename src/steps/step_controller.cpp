#include "steps/step_controller.h"

namespace game {

void StepController::CollectStep(int32_t stepCount) { (void)stepCount; }
void StepController::HandleActivityWhenDayChange() {}
void StepController::AddLatestDay(Torvane::Game::PBServerIOBaseRequestModel& request) const { (void)request; }

}  // namespace game
