#include "steps/energy.h"

namespace game {

void Energy::HandleStaminaBusinessLogic(double seconds) { (void)seconds; }

}  // namespace game
