#include "store/lottery_controller.h"

namespace game {

void LotteryController::Init() {}

}  // namespace game
