#include "quests/pass_controller.h"

namespace game {

void PassController::Init() {}
bool PassController::IsValid() const { return false; }
void PassController::AddPassPoint(int32_t value) { (void)value; }
void PassController::BuyPassVip() {}

}  // namespace game
