#include "store/item_store_controller.h"

namespace game {

double ItemStoreController::RefreshTime(int32_t timerType) {
    (void)timerType;
    return 0;
}
void ItemStoreController::HandleStoreRefreshBusinessLogic(int32_t timerType, int32_t finishedTimes) {
    (void)timerType, (void)finishedTimes;
}

}  // namespace game
