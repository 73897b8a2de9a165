#include "tournament/tournament_controller.h"

#include <algorithm>

#include "app/identifies.h"
#include "app/message_center.h"
#include "pets/pet_formation_model.h"
#include "player/feature_gates.h"
#include "player/stored_feature.h"
#include "player/user_model.h"
#include "storage/save_scope.h"

namespace game {

void TournamentController::Init() {
    MessageCenter::AddListener(MessageType::Model_User_LevelUp,
                               MessageEvent::To<&TournamentController::OnUserLevelUp>(this));
}

// The level that opens the tournament: he enters it with the team that he has on the map, and with the pets
// beside it.
void TournamentController::OnUserLevelUp(Message& message) {
    constexpr int32_t LAST_LEVEL_WITHOUT = 14;
    if (!player<FeatureGates>().IsFunctionOpen_Tournament() ||
        message.Get<int32_t>(Identifies::OLD_LEVEL) > LAST_LEVEL_WITHOUT)
        return;
    const SaveScope scope(player().UserId());
    model().tournamentHeroFormation = model().heroFormation;
    STORED_TEAMS.save(model());
    const PetFormation &map = *model().petFormation_PVE, &arena = *model().petFormation_PVP;
    for (int slot = 0; slot < std::min(map.Capacity(), arena.Capacity()); ++slot)
        if (map[slot] && arena[slot]) arena[slot]->SetPetId(map[slot]->petId, model().UserLevel());
    STORED_PETS.save(model());
}

}  // namespace game
