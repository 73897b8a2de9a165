#include "console/shell_parser.h"
#include "player/user_model.h"
#include "tutorial/story_controller.h"
#include "tutorial/tutorial_condition_controller.h"
#include "tutorial/tutorial_model.h"

namespace game {
namespace {

// Begins a tour with this package, such as 701, whether the player knows it or not.
void BeginTour(int32_t package) {
    UserContext* user = AppState::CurrentUserContext();
    if (!user) return;
    user->model().tutorialModel->FinishTutorial(package, false);
    player<TutorialConditionController>().Init();  // whoever had finished all tours hears nothing any more
    player<TutorialConditionController>().StartTutorial(package);
}

const ConsoleCommand s_tutorial("tutorial", {.wholeNumbers = {"package"}},
                                [](const ConsoleArguments& arguments) {
                                    BeginTour(arguments.wholeNumbers.at("package"));
                                });

// Plays a story, such as 5110.
const ConsoleCommand s_story("story", {.wholeNumbers = {"id"}}, [](const ConsoleArguments& arguments) {
    if (AppState::CurrentUserContext())
        StoryController::RunStoryAtTutorial(arguments.wholeNumbers.at("id"), nullptr);
});

}  // namespace
}  // namespace game
