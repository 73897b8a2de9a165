#include <algorithm>

#include "app/badge_rule.h"
#include "app/identifies.h"
#include "app/message.h"
#include "pets/pet_controller.h"
#include "pets/pet_model.h"
#include "pets/pet_upgrades.h"
#include "player/flag_model.h"
#include "player/user_context.h"
#include "player/user_model.h"

namespace game {
namespace {

// A pet could win a star, and the player hasn't said that he knows.
bool CanEvolve(const PetModel& pet) {
    return !pet.banEvolveBadge &&
           player<PetUpgrades>().UpgradePetStarEnable(pet) == PetCheckUpgradeState::UPGRADEABLE;
}

const BadgeRule s_pets(BadgeType::Home_Button_Pet, [] {
    const UserModel& user = AppState::CurrentUserContext()->model();
    return user.flagModel.badge.IsSet(BadgeID::HomeButton_Pet_NEW) ||
           std::ranges::any_of(user.PetModels, [](const auto& entry) { return CanEvolve(*entry.second); });
});
const BadgeRule s_evolve(BadgeType::Pet_Tab_Evolve, [](const BadgeRule::Question& question) {
    const auto pet = question.message ? player<PetController>().GetPetModelByConfigID(
                                            question.message->Get<int32_t>(Identifies::PET_SELECTED_ID))
                                      : nullptr;
    return pet ? BadgeRule::Answer(CanEvolve(*pet)) : std::nullopt;
});

}  // namespace
}  // namespace game
