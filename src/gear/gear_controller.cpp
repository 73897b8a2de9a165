#include "gear/gear_controller.h"

namespace game {

bool GearController::ObtainGearModel(int32_t gearId) {
    (void)gearId;
    return false;
}
void GearController::SaveAllGears() {}
void GearController::SaveCacheGearContents() {}

}  // namespace game
