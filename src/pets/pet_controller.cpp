#include "pets/pet_controller.h"

namespace game {

void PetController::Init() {}
void PetController::ObtainFragment(int32_t petId, int32_t fragmentNumbers, bool popupNewNow) {
    (void)petId, (void)fragmentNumbers, (void)popupNewNow;
}
void PetController::ObtainFragment(const OrderedMap<int32_t, CustomDouble>& petFragments, bool popupNewNow) {
    (void)petFragments, (void)popupNewNow;
}
void PetController::AddPetChecks(Torvane::Game::PBServerIOBaseRequestModel& request) const { (void)request; }

}  // namespace game
