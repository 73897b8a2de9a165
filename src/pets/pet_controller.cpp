#include "pets/pet_controller.h"

namespace game {

void PetController::Init() {}
void PetController::ObtainFragment(int32_t petId, int32_t fragmentNumbers, bool popupNewNow) {
    (void)petId, (void)fragmentNumbers, (void)popupNewNow;
}
void PetController::ObtainFragment(const OrderedMap<int32_t, CustomDouble>& petFragments, bool popupNewNow) {
    (void)petFragments, (void)popupNewNow;
}

PetController::Pets PetController::GetBattlePetFormationList(const std::optional<PetFormation>&) const {
    return {};
}
int32_t PetController::GetBattleEnableSlotCount(const std::optional<PetFormation>&) const { return 0; }
PetController::Ids PetController::GetBandablePetIds(const Pets&) const { return {}; }
int32_t PetController::GetPerformPetId() { return 0; }
PetController::Pets PetController::MakePets(const Ids&) { return {}; }
PetAttriteModelManager PetController::GetPetAttributeToHero(const HeroModel&, int32_t, const Pets&,
                                                            const Ids&, ActorGroup) {
    return {};
}
PetAttriteModelManager PetController::GetPetAttributeToMonster(const Torvane::Game::PBMonsterConfig&, int32_t,
                                                               const Pets&, const Ids&) {
    return {};
}

void PetController::AddPetChecks(Torvane::Game::PBServerIOBaseRequestModel& request) const { (void)request; }

}  // namespace game
