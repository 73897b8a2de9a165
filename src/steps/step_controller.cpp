#include "steps/step_controller.h"

#include <algorithm>

#include "player/user_model.h"
#include "steps/step_activity.h"

namespace game {

StepActivity* StepController::FindActivity(const std::string& day) const {
    for (const auto* days : {&model().stepActivities, &model().allStepActivities}) {
        const auto found = std::ranges::find(*days, day, [](const auto& activity) { return activity->date; });
        if (found != days->end()) return found->get();
    }
    return nullptr;
}

void StepController::CollectStep(int32_t stepCount) { (void)stepCount; }
void StepController::HandleActivityWhenDayChange() {}
void StepController::AddLatestDay(Torvane::Game::PBServerIOBaseRequestModel& request) const { (void)request; }

}  // namespace game
