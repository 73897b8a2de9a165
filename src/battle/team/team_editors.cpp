#include "battle/team/team_editors.h"

#include "battle/team/teams.h"
#include "pets/pet_formation_model.h"
#include "player/user_model.h"
#include "proto/battle_config.pb.h"
#include "storage/config_access.h"

namespace game {
namespace {

using SlotStatus = FormationEditViewModel::SlotStatus;

SlotStatus StatusOf(const std::string& id) {
    return id.empty() ? SlotStatus::Addable : SlotStatus::Removable;
}

Formation<SlotStatus> StatusOfAll(const Formation<std::string>& team) {
    Formation<SlotStatus> status(team.Capacity());
    for (int slot = 0; slot < team.Capacity(); ++slot) status[slot] = StatusOf(team[slot]);
    return status;
}

SlotStatus StatusOf(const PetFormationModel& place, int32_t playerLevel) {
    if (place.CheckLockState(playerLevel)) return SlotStatus::Locked;
    return place.purchasedState ? StatusOf(place.petId) : SlotStatus::NeedPurchase;
}

}  // namespace

FormationEditViewModel TeamEditors::GetPVEHeroFormationEditViewModel(int group) const {
    const auto& stored = group == 0 ? model().heroFormation : model().heroFormation2;
    const Formation<std::string> team = stored.value_or(Teams::AllocDefaultHeroFormation());
    Formation<SlotStatus> status = StatusOfAll(team);
    for (const auto& row : GetAllConfigs<Torvane::Game::PBBattlePositionConfig>())
        if (model().UserLevel() < row.minplayerlevel())
            status.Set(SlotStatus::Locked, row.battlepositionid() - 1);
    return {team, status, BattleType::PVE};
}

FormationEditViewModel TeamEditors::GetTournamentFormationEditViewModel() const {
    const auto team = model().tournamentHeroFormation.value_or(Teams::AllocDefaultHeroFormation());
    return {team, StatusOfAll(team), BattleType::PVP};
}

FormationEditViewModel TeamEditors::GetPetFormationEditViewModel(BattleType battleType) const {
    const auto& places = battleType == BattleType::PVP        ? model().petFormation_PVP
                         : battleType == BattleType::DarkRush ? model().petFormation_DarkRush
                                                              : model().petFormation_PVE;
    const int count = places ? places->Capacity() : 0;
    Formation<std::string> pets(count);
    Formation<SlotStatus> status(count);
    for (int slot = 0; slot < count; ++slot) {
        const auto& place = (*places)[slot];
        if (!place) continue;  // nobody can come here
        pets[slot] = place->petId;
        status[slot] = StatusOf(*place, model().UserLevel());
    }
    return {pets, status, battleType};
}

}  // namespace game
