#include "console/shell_parser.h"
#include "tutorial/tutorial_condition_controller.h"

namespace game {
namespace {

// Begins a tour with this package, such as 701, whatever else the player has seen.
const ConsoleCommand s_tutorial("tutorial", {.wholeNumbers = {"package"}},
                                [](const ConsoleArguments& arguments) {
                                    if (AppState::CurrentUserContext())
                                        player<TutorialConditionController>().StartTutorial(
                                            arguments.wholeNumbers.at("package"));
                                });

}  // namespace
}  // namespace game
