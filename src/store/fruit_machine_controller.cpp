#include "store/fruit_machine_controller.h"

namespace game {

void FruitMachineController::Init() {}
void FruitMachineController::InitTimerLogic() {}

}  // namespace game
