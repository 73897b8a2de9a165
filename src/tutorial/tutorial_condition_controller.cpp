#include "tutorial/tutorial_condition_controller.h"

#include "app/settings.h"
#include "player/user_model.h"
#include "steps/step_controller.h"
#include "steps/step_sources.h"
#include "tutorial/tutorial_model.h"

namespace game {

void TutorialConditionController::Init() {
    if (Settings::Get("tutorial.skip") == "on") SkipTutorial();
}

void TutorialConditionController::SkipTutorial() {
    TutorialModel& progress = *model().tutorialModel;
    for (const int32_t package : {101, 201, 601, 501, 401, 301}) progress.FinishTutorial(package);
    int64_t& stepTest = model().flagModel.stepTestFinishedTime;
    if (stepTest <= 0) stepTest = StepController::GetTodayZeroTime();  // by the phone's clock, which counts
    StepSources& sources = player<StepSources>();  // the test ends with a choice: the phone is the simplest
    if (!sources.GetCurrentSyncModel())
        sources.UpdateOrAddSync(SyncOption::Phone, SyncAuthState::AuthSuccessed);
}

}  // namespace game
