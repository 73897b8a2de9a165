#include "tutorial/tutorial_condition_controller.h"

namespace game {

void TutorialConditionController::Init() {}

}  // namespace game
